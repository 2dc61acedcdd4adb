import { remote } from '@/common/assetsConfig'

export const homeSchemePictures = {
  cover: remote('/app/img/chat/manage.jpg'),
  diet: remote('/app/img/homescheme/diet.png'),
  pillsDaily: remote('/app/img/homescheme/pills_daily.png'),
  pillsOften: remote('/app/img/homescheme/pills_often.png'),
  insulin: remote('/app/img/homescheme/insulin.png'),
  pump: remote('/app/img/homescheme/pump.png'),
  app: remote('/app/img/homescheme/app.png'),
} as const
