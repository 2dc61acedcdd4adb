/*
 * Enters a meal and a walk whose first answers are lost, then enters both again, and expects one
 * new record of each. The servers give their days in Chinese words while the entries carry dates
 * with dashes, so the stored record is only recognised if both forms are compared as the same day.
 */
import { expect, it, onTestFinished } from 'vitest'
import { effectScope } from 'vue'
import { dietOf } from '../../../../server/diet/data'
import { sportOf } from '../../../../server/sport/data'
import { useLocalServers } from '../../../../testing/localServers'
import { dietEndpoints } from '@/api/diet'
import { sportEndpoints } from '@/api/sport'
import { useDietChanges } from '../diet/useDietChanges'
import { useExercises } from '../sport/useExercises'

const servers = useLocalServers()

it('finds what was sent also where the server writes its days in words', async () => {
  servers.signIn('patient')
  const patient = servers.world.users.sample('patient')
  const [meals, exercises] = [dietOf(patient), sportOf(patient)]
  // Turns 2024-03-01 into 2024年3月1日, without the leading zeros.
  const inWords = <Day extends { ymd: string }>(days: readonly Day[]) =>
    days.map((day) => ({ ...day, ymd: day.ymd.replace(/(\d+)-0?(\d+)-0?(\d+)/, '$1年$2月$3日') }))
  servers.newApi.patients.onGet(dietEndpoints.getDietRecord, () => inWords(meals))
  servers.newApi.patients.onGet(sportEndpoints.getSportRecord, () => inWords(exercises))
  servers.faults.next(dietEndpoints.createDietRecord, { answerLost: true })
  servers.faults.next(sportEndpoints.createSport, { answerLost: true })
  // The composables register cleanups, which need a scope outside a component. Stopping it runs
  // them when the test ends.
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  const [diet, sport] = scope.run(() => [useDietChanges({ isNew: true }), useExercises({ isNew: true })] as const) ?? []

  const foods = [{ foodTypeId: 1, foodTypeUnitId: 1, intake: 50 }]
  const meal = { dietDate: '2024-03-01', dietPeriodId: 5, foods, foodImg: [], remark: '' }
  const walk = { sportType: 6, sportMinute: 25, sportStartDate: '2024-03-01', remark: '' }
  // Counts afresh at each call, from the same arrays that the servers answer with.
  const count = () => [
    meals.flatMap((day) => day.dietPeriods).length,
    exercises.flatMap((day) => day.sportProject).length,
  ]
  const [mealsBefore = 0, walksBefore = 0] = count()
  // The second round must find what the first one stored. `allSettled` lets the loop go on even if
  // an attempt rejects.
  for (let tries = 0; tries < 2; tries++) await Promise.allSettled([diet?.enter(meal), sport?.enter(walk)])
  expect(count()).toEqual([mealsBefore + 1, walksBefore + 1])
})
