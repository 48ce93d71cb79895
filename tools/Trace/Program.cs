using Client.Common;
using CSCommon.Role.Data;
using CSCommon.Stage;
using Frame;
using Ombrel.Kernal;
using Ombrel.Trace;
using Protocol;

if (args is not [var recording] || !File.Exists(recording))
{
    Console.Error.WriteLine("trace RECORDING: plays a recorded battle again and prints what changes in each frame, for diff");
    return 1;
}
Log.ConsoleLevel = LogLevel.Error;
MiscConfig.Load();
Properties.ReadDefinitions();
using var facade = new GameFacade();
GameRecorder.FilePath = recording.Replace("{", "{{").Replace("}", "}}");
facade.GameRecorder.ReadyPlayer(CsPworldType.PworldtypeNone);
if (!facade.GameRecorder.IsReplay)
    return 1;
var driver = new BattleDriver(facade);
driver.Start();
var state = new BattleState(facade);
while (!driver.IsFinished && driver.Play(1) > 0)
    Console.WriteLine($"frame {facade.LogicFrame.Current!.Index}{state.Changes()}");
return 0;
