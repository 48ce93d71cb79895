using System.Numerics;
using Protocol;

namespace ClientOnly.SandTable.Data;

/// <summary>A city.</summary>
public sealed class BuildingData(int id, BuildingTypeConfig? typeConfig, SandTableRobotData? npcConfig)
{
    private int _owner;

    public int Id { get; } = id;
    public BuildingTypeConfig? TypeConfig { get; } = typeConfig;

    /// <summary>The garrison.</summary>
    public SandTableRobotData? NpcConfig { get; } = npcConfig;

    public int Hp { get; set; }
    public CsSandboxSceneBuild.Types.SandboxSceneBuildState State { get; set; }
    public int AttackerCount { get; set; }
    public int DefenderCount { get; set; }

    /// <summary>The first one fights, the others wait.</summary>
    public RepeatedField<uint> Attackers { get; set; } = [];
    public RepeatedField<uint> Defenders { get; set; } = [];

    /// <summary>The soldier of the garrison who fights; 0 is nobody.</summary>
    public uint DefenderNpc { get; set; }
    public int DefenderNpcCount { get; set; }
    public List<uint> NpcList { get; } = [];
    public int NpcPower { get; set; }

    /// <summary>The league that holds the city; 0 is none.</summary>
    public int Owner
    {
        get => _owner;
        set
        {
            _owner = value;
            Camp = SandTableProxy.CampOf(value);
            Color = SandTableProxy.ColorOf(Camp, Color);
        }
    }

    public int Camp { get; private set; }
    public Vector4 Color { get; private set; }

    public bool IsFighting => State is CsSandboxSceneBuild.Types.SandboxSceneBuildState.Pvp
        or CsSandboxSceneBuild.Types.SandboxSceneBuildState.Pvn or CsSandboxSceneBuild.Types.SandboxSceneBuildState.Pve;

    public bool IsProtecting => State == CsSandboxSceneBuild.Types.SandboxSceneBuildState.Protect;
}
