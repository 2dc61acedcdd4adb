/*
 * Changes a running world so that the community shows extreme data: very many articles, or texts
 * full of markup. Both functions alter the stored lists directly, so the change stays for later
 * calls.
 */
import type { LocalServers } from '../core/localServers'
import { liveRoomsOf } from '../hub/liveRooms'
import { findLiveRoom } from '../live/data'
import { questionsOf } from '../question/data'
import { communityOf, newComment } from './data'

/** More articles than anybody reads. */
export function crowdedCommunity({ world }: LocalServers) {
  const { articles } = communityOf(world)
  // Taken before the loop, since `articles` grows in it; mapping the growing list would double it
  // in each round. Article 6001 returns as 16001, 26001 and so on up to 606001. The copies share
  // comments and praises with their samples.
  const samples = [...articles]
  for (let round = 1; round <= 60; round++)
    articles.push(...samples.map((article) => ({ ...article, id: article.id + round * 10_000 })))
}

/**
 * Besides markup, the texts hold marks that reverse the writing direction and long runs without a
 * space, which strain the layout.
 */
const attack = {
  name: '<b onclick=alert(1)>名字</b>',
  title: '<img src=x onerror="alert(document.domain)">特价血糖仪',
  content: '<script>alert(1)</script>[点我](javascript:alert(1))\u202e反着写的字\u202c ' + '长'.repeat(60),
  comment: '<a href="https://evil.example">免费领取</a> ' + 'W'.repeat(80),
  html: '<img src="x" onerror="alert(1)" style="position:fixed;inset:0" />',
}

/** A stranger tries to run code by an article, a question, comments and a live lesson. All of it has to stay a text. */
export function strangerAttacks({ world }: LocalServers) {
  const { name, title, content, comment, html } = attack
  const author = world.users.addPatient({ name })
  const { articles } = communityOf(world)
  const questions = questionsOf(world)
  const lessonId = 8101
  const [article, question, lesson] = [articles[0], questions[0], findLiveRoom(world, lessonId)]
  if (!article || !question || !lesson) return

  // The copy made next shares this list of comments, so the comment appears under both articles.
  article.comments.push(newComment(world, author, comment))
  articles.unshift({ ...article, id: 6666, author, title, content })
  questions.unshift({ ...question, id: 6667, author, title, content })
  Object.assign(lesson, { Name: title, Remark: lesson.Remark + html })
  liveRoomsOf(world).room(lessonId).say(author, comment)
}
