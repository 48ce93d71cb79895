/*
 * Replays a recorded battle one frame at a time through a game facade and prints each frame's
 * index and state changes, returning 1 if the arguments or the recording can't be used.
 */
using Client.Common;
using CSCommon.Role.Data;
using CSCommon.Stage;
using Frame;
using Ombrel.Kernal;
using Ombrel.Trace;
using Protocol;

int framesPerSecond = LogicFrame.FramePerSecond;
// With one argument the default rate stays; a second one overwrites it through TryParse and must
// lie in 1 to 1000.
bool isUnderstood = args.Length == 1 || (args.Length == 2 && int.TryParse(args[1], out framesPerSecond) && framesPerSecond is >= 1 and <= 1000);
if (!isUnderstood || !File.Exists(args[0]))
{
    Console.Error.WriteLine("""
        trace RECORDING [RATE]
        Plays a recorded battle again and prints what changes in each frame, for diff. RATE: how many frames a second the battle
        had, if scripts had changed it from 10 by SetFrameRate. The recording doesn't say.
        """);
    return 1;
}
Log.ConsoleLevel = LogLevel.Error;
MiscConfig.Load();
Properties.ReadDefinitions();
using var facade = new GameFacade();
if (framesPerSecond != LogicFrame.FramePerSecond)
    facade.LogicFrame.SetFrameRate(framesPerSecond);
// Doubled braces are format-string escapes: "a{0}" becomes "a{{0}}", which formatting turns back
// into "a{0}".
GameRecorder.FilePath = args[0].Replace("{", "{{").Replace("}", "}}");
facade.GameRecorder.ReadyPlayer(CsPworldType.PworldtypeNone);
if (!facade.GameRecorder.IsReplay)
    return 1;
var driver = new BattleDriver(facade);
driver.Start();
var state = new BattleState(facade);
// Stops when the driver finishes or Play(1) returns zero or less, so a stalled replay can't loop
// forever.
while (!driver.IsFinished && driver.Play(1) > 0)
    Console.WriteLine($"frame {facade.LogicFrame.Current!.Index}{state.Changes()}");
return 0;
