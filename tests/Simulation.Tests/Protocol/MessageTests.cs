using Google.Protobuf.Reflection;

namespace Ombrel.Simulation.Tests.Protocol;

public class MessageTests
{
    // What other clients and the servers read and write, byte for byte.
    [Fact]
    public void MessagesHaveTheAgreedBytes()
    {
        (string Bytes, IMessage Message)[] cases =
        [
            ("", new CsLoadingReq()),
            ("20 32", new CsLoadingReq { Progress = 50 }),
            ("08 01", new CsVector2Int { X = -1 }),
            ("08 01 10 C3 18 18 9E 0A", new CsInput { JoystickState = CsJoystickState.Roll, Radians = -1570, JoyButton = 1310 }),
            ("08 2A 1A 05 08 01 10 C4 18",
                new CsPlayerInputReq { FrameIndex = 42, Input = new() { JoystickState = CsJoystickState.Roll, Radians = 1570 } }),
            ("0A 01 61 A8 06 02 C8 06 05", new CsPworldLeaveReq { Id = "a", Status = PworldLeaveStatus.PlsExit, Seed = 5 }),
            ("0A 01 61 12 04 08 01 10 03 B2 06 00 B8 06 01 C8 06 05",
                new CsPworldLeaveReq
                {
                    Id = "a", Season = new() { Rank = 1, Count = 3 }, Data = new(), Pt = CsPworldType.PworldtypeSeason, Seed = 5,
                }),
            ("28 B9 60 40 07 98 03 00", new CsPworldEnterRes { Seed = 12345, Uin = 7, Weather = 0 }),
            ("08 02 12 02 65 66", new CsHeroRealm { Stage = 2, Skills = { 101, 102 } }),
            ("08 01 10 02 18 03", new CsGemCfg { Wid = 1, Col = 2, Row = 3 }),
            ("08 FF FF FF FF FF FF FF FF FF 01", new CsEquipItemInfo { HeroId = -1 }),
            ("08 01 10 02 18 AC 02", new CsClanWarPlayerMyRank { Uin = 1, Rank = 2, Score = 300 }),
        ];
        foreach ((string bytes, IMessage message) in cases)
        {
            string written = BitConverter.ToString(message.ToByteArray()).Replace('-', ' ');
            Assert.True(bytes == written, $"{message.Descriptor.Name}: {written} instead of {bytes}");
            Assert.Equal(message, message.Descriptor.Parser.ParseFrom(message.ToByteArray()));
        }
    }

    [Fact]
    public void SchemaKeepsItsPlaces()
    {
        IList<MessageDescriptor> messages = HostOnlyReflection.Descriptor.MessageTypes;
        Assert.Equal(("CsLoadingReq", "CsClanWarReq"), (messages[140].Name, messages[154].Name));
    }

    [Fact]
    public void UnknownFieldsAndOldListFormsSurvive()
    {
        // Field 200 isn't known here; it is written back last.
        byte[] newer = [0xC0, 0x0C, 0x05, 0x20, 0x32];
        Assert.Equal([0x20, 0x32, 0xC0, 0x0C, 0x05], CsLoadingReq.Parser.ParseFrom(newer).ToByteArray());
        Assert.Equal([101, 102], CsHeroRealm.Parser.ParseFrom([0x10, 0x65, 0x10, 0x66]).Skills);
    }

    [Fact]
    public void LoginTokenIsNeverWrittenOut()
    {
        var login = new CsPworldAwakeReq { Uin = 7, Token = "secret", PworldId = "b\"1" };
        Assert.DoesNotContain("secret", login.ToString());
        Assert.Contains("\"uin\": 7", login.ToString());
    }
}
