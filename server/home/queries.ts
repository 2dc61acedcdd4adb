/*
 * Supplies the sample query of the tutorial video page: a local video, its title and two drawn
 * pictures.
 */
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/index/helper/doctor-video-helper/doctor-video-helper': () => ({
    Url: '/local/files/app/video/tutorial.mp4',
    Title: '怎样测血糖',
    ConverImage: '/local/files/drawn/750x425/怎样测血糖.svg',
    ShareImage: '/local/files/drawn/500x400/怎样测血糖.svg',
  }),
}
export default queries
