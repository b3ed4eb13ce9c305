import { start } from './start'

if (!launch.trouble) {
  launch.hasStarted = true
  void start()
}
