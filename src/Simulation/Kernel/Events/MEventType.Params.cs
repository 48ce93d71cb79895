/*
 * Holds shared argument objects for events, so that raising one needs no new object. The
 * dispatcher fills the fields and sends the object as the event's data; listeners receive a
 * reference to that same object, not a copy. A second use of the same object before the first
 * dispatch ends therefore changes what the remaining listeners read. Where a class has its own
 * Clear, it returns fields to their starting values; where it has none, the filler has to set each
 * field itself.
 */
using System.Numerics;
using ClientOnly.SandTable.Data;
using Protocol;

// One reusable argument object for each event that carries several values. Whoever dispatches clears it, fills it and
// lets go of it; a listener copies what it keeps.
public static partial class MEventType
{
    /// <summary>
    /// Readonly fixes the reference and not the contents: dispatchers and listeners share this one
    /// instance for as long as the program runs.
    /// </summary>
    public static readonly JoystickRollParamClass JoystickRollParam = new();
    public static readonly StopRoleClass StopRoleClassParam = new();
    public static readonly BeforeFightStartClass BeforeFightStartParam = new();
    public static readonly PauseParamClass PauseParam = new();
    public static readonly AnimationParamClass AnimationParam = new();
    public static readonly EffectParamClass EffectParam = new();
    public static readonly RoleEffectParamClass RoleEffectParam = new();
    public static readonly LightingEffectParamClass LightingEffectParam = new();
    public static readonly WarnEffectParamClass WarnEffectParam = new();
    public static readonly SoundParamClass SoundParam = new();
    /// <summary>
    /// The data is a DamageParamClass, so a listener has to cast to that name and not to one built
    /// from the field's.
    /// </summary>
    public static readonly DamageParamClass HpChangeParam = new();
    public static readonly ExpParamClass ExpParam = new();
    public static readonly EmitBulletClass EmitBulletClassParam = new();
    public static readonly AddSkillClass AddSkillClassParam = new();
    public static readonly RemoveSkillClass RemoveSkillClassParam = new();
    public static readonly RecruitParamClass RecruitParam = new();
    public static readonly TransportParamClass TransportParam = new();
    public static readonly SyncScaleClass SyncScaleClassParam = new();
    public static readonly CameraFollowStateClass CameraFollowStateParam = new();
    public static readonly BuffIconParamClass BuffIconParam = new();
    public static readonly GoldCoinParamClass GoldCoinParam = new();
    /// <summary>
    /// Its class is EventCommonDataClass1, which is the type to ask GetData for.
    /// </summary>
    public static readonly EventCommonDataClass1 EventCommonDataParam1 = new();
    public static readonly TowerDefenceEnterRoundClass TowerDefenceEnterRoundParam = new();
    public static readonly TowerDefenceSpawnMonsterClass TowerDefenceSpawnMonsterParam = new();
    public static readonly TowerDefenceUpdateSlotCostClass TowerDefenceUpdateSlotCostParam = new();
    public static readonly TowerDefenceShowBuildTweenClass TowerDefenceShowBuildTweenParam = new();
    public static readonly TowerDefenceMoveToStationClass TowerDefenceMoveToStationParam = new();
    public static readonly MoveActorParamClass MoveActorParam = new();
    public static readonly RoleIdParamClass RoleIdParam = new();
    public static readonly ParabolaMoveParamClass ParabolaMoveParam = new();
    public static readonly BuffTransformParamClass BuffTransformParam = new();
    public static readonly SwithTroopClass SwithTroopParam = new();
    public static readonly TowerDefenceMonsterCdParamClass TowerDefenceMonsterCdParam = new();

    /// <summary>Lets go of the battle's objects when a stage is left.</summary>
    public static void Clear()
    {
        // Empties the contents only. The objects stay in their readonly fields, so code that holds
        // one can go on using it in the next stage.
        AnimationParam.Clear();
        EffectParam.Clear();
        LightingEffectParam.Clear();
        WarnEffectParam.Clear();
        SoundParam.Clear();
        HpChangeParam.Clear();
        ExpParam.Clear();
        RecruitParam.Clear();
        TransportParam.Clear();
        BuffIconParam.Clear();
        GoldCoinParam.Clear();
        PauseParam.Clear();
        BeforeFightStartParam.Clear();
    }

    /// <summary>
    /// Nomal has the value 0, so it is also what a cleared DamageParamClass holds.
    /// </summary>
    public enum DamageType
    {
        Nomal = 0,
        Miss = 1,
        Critical = 2,
        Skill = 3,
        Shield = 4,
        CountShield = 5,
        Immunity = 6,
        ImmunitySpeed = 7,
    }

    /// <summary>
    /// Has no Clear: set the role and the state together, or a listener gets the new role with the
    /// state of the one before.
    /// </summary>
    public sealed class JoystickRollParamClass
    {
        public RoleData? RoleData;
        public CsJoystickState State;
    }

    /// <summary>
    /// NoPlayAnima keeps its last value, so write it even when it should be false; a true from one
    /// stop would otherwise apply to the next.
    /// </summary>
    public sealed class StopRoleClass
    {
        public RoleData? TargetRoleData;
        public bool NoPlayAnima;
    }

    public sealed class BeforeFightStartClass
    {
        public RoleData? RoleData;
        public SkillData? SkillData;
        public FightBase? FightBase;

        /// <summary>
        /// Nulls the three references, because a static object would otherwise keep the role, the
        /// skill and the fight in memory.
        /// </summary>
        public void Clear()
        {
            RoleData = null;
            SkillData = null;
            FightBase = null;
        }
    }

    public sealed class PauseParamClass
    {
        public RoleData? Role;
        public bool Pause;

        /// <summary>
        /// Leaves Pause false, so a dispatcher that wants a pause must set it after this call and
        /// not before.
        /// </summary>
        public void Clear()
        {
            Role = null;
            Pause = default;
        }
    }

    public sealed class AnimationParamClass
    {
        public RoleData? Role;
        public string? Name;

        public void Clear()
        {
            Role = null;
            Name = null;
        }
    }

    public sealed class EffectParamClass
    {
        public IMovable? Owner;
        public int[]? EffectArray;
        public int EffectId;
        public Vector3 Point;
        public float Radius;

        /// <summary>
        /// Only lets go of the array and leaves its elements alone, so an array that belongs to
        /// someone else isn't changed.
        /// </summary>
        public void Clear()
        {
            Owner = null;
            EffectArray = null;
            EffectId = default;
            Point = default;
            Radius = default;
        }
    }

    /// <summary>
    /// Names the role by id instead of by reference, so it keeps no battle object alive.
    /// </summary>
    public sealed class RoleEffectParamClass
    {
        public uint RoleId;
        public int EffectId;
    }

    public sealed class LightingEffectParamClass
    {
        public IMovable? Owner;
        public int EffectId;
        public IMovable? Target;

        public void Clear()
        {
            Owner = null;
            EffectId = default;
            Target = null;
        }
    }

    public sealed class WarnEffectParamClass
    {
        public IMovable? Owner;
        public int EffectId;
        public Vector3 Point;
        public float Radius;
        /// <summary>
        /// Starts at 1 and not at the type's 0, so a dispatcher that leaves the speed out sends 1.
        /// </summary>
        public float Speed = 1f;
        public float Width;
        public float Angle;

        public void Clear()
        {
            Owner = null;
            EffectId = default;
            Point = default;
            Radius = default;
            // Must match the field's initial value: with default here, the first dispatch would
            // send 1 and those after a Clear 0.
            Speed = 1f;
            Width = default;
            Angle = default;
        }
    }

    public sealed class SoundParamClass
    {
        public IMovable? Owner;
        public int SoundId;

        public void Clear()
        {
            Owner = null;
            SoundId = default;
        }
    }

    public sealed class DamageParamClass
    {
        public DamageType DamageType;
        public RoleData? Attacker;
        public RoleData? Target;
        public int Hp;

        /// <summary>
        /// Afterwards the type reads as Nomal and Hp as 0, so a dispatcher of any other kind must
        /// set DamageType again.
        /// </summary>
        public void Clear()
        {
            DamageType = default;
            Attacker = null;
            Target = null;
            Hp = default;
        }
    }

    public sealed class ExpParamClass
    {
        public TroopData? Troop;
        public int Exp;

        public void Clear()
        {
            Troop = null;
            Exp = default;
        }
    }

    /// <summary>
    /// Owner and SkillData belong together; setting only one pairs it with the other from an
    /// earlier bullet.
    /// </summary>
    public sealed class EmitBulletClass
    {
        public RoleData? Owner;
        public SkillData? SkillData;
    }

    public sealed class AddSkillClass
    {
        public RoleData? TarRoleData;
        public SkillData? SkillData;
    }

    /// <summary>
    /// Points at the skill by troop and slot index, not by a SkillData, so both fields are needed
    /// to find it.
    /// </summary>
    public sealed class RemoveSkillClass
    {
        public TroopData? TroopData;
        public int SlotIndex;
    }

    public sealed class RecruitParamClass
    {
        public bool IsDefeatedSoldier;
        public RoleData? Role;
        public Vector3 StartPoint;
        public Vector3 Destination;
        public float Duration;
        public float Speed;
        public int Effect;
        public Pattern? Pattern;

        /// <summary>
        /// Resets all eight fields, because a dispatcher may fill only some: a Speed of 5 left from
        /// one recruit would otherwise still be there for a next one that sets only Duration.
        /// </summary>
        public void Clear()
        {
            IsDefeatedSoldier = default;
            Role = null;
            StartPoint = default;
            Destination = default;
            Duration = default;
            Speed = default;
            Effect = default;
            Pattern = null;
        }
    }

    public sealed class TransportParamClass
    {
        public GroupData? Group;
        public float MoveTime;
        public Vector3 Destination;

        /// <summary>
        /// Drops the group and sets the time and the destination to zero, so nothing of one
        /// transport reaches the next.
        /// </summary>
        public void Clear()
        {
            Group = null;
            MoveTime = default;
            Destination = default;
        }
    }

    /// <summary>
    /// Scale begins as the default of fix and not as 1, so set it with each Target.
    /// </summary>
    public sealed class SyncScaleClass
    {
        public RoleData? Target;
        public fix Scale;
    }

    /// <summary>
    /// The two switches are separate and both keep their values: after a dispatch with EnableZoom
    /// true, one that sets only EnableFollow still sends the zoom as true.
    /// </summary>
    public sealed class CameraFollowStateClass
    {
        public bool EnableFollow;
        public bool EnableZoom;
        public TroopData? Target;
    }

    public sealed class BuffIconParamClass
    {
        public RoleData? Role;
        public string? Icon;

        public void Clear()
        {
            Role = null;
            Icon = null;
        }
    }

    public sealed class GoldCoinParamClass
    {
        public Vector3 Center;
        public GroupData? Group;

        /// <summary>
        /// Only the group is released. Center keeps its last value, so a dispatcher has to write it
        /// each time.
        /// </summary>
        public void Clear()
        {
            Group = null;
        }
    }

    /// <summary>
    /// Set Active with each SlotId, for it otherwise still tells the state of the slot sent before.
    /// </summary>
    public sealed class EventCommonDataClass1
    {
        public int SlotId;
        public bool Active;
    }

    /// <summary>
    /// IsLastRound has to be written for each round, also when false, since nothing here resets it.
    /// </summary>
    public sealed class TowerDefenceEnterRoundClass
    {
        public int RoundIndex;
        public TowerDefenceLogic.GameStage GameStage;
        public bool IsLastRound;
    }

    public sealed class TowerDefenceSpawnMonsterClass
    {
        public int Index;
        public int Count;
        public MonsterGroupData? Group;
    }

    /// <summary>
    /// Holds only plain values, so there is no reference to let go of, but a new SlotId needs its
    /// own Count and Pos.
    /// </summary>
    public sealed class TowerDefenceUpdateSlotCostClass
    {
        public int SlotId;
        public int Count;
        public Vector3 Pos;
    }

    public sealed class TowerDefenceShowBuildTweenClass
    {
        public int ItemId;
        public int SlotId;
        public InteractType InteractType;
    }

    /// <summary>
    /// The position is a fix3, unlike the Vector3 positions of the other argument classes here.
    /// </summary>
    public sealed class TowerDefenceMoveToStationClass
    {
        public RoleData? Role;
        public TowerDefenceItemDef.BirthPlaceEnum BirthPlace;
        public fix3 BuildSlotPosition;
    }

    public sealed class MoveActorParamClass
    {
        public ActorData? Actor;
        public float Elapsed;
        public float Duration;
        public int TargetBuilding;

        /// <summary>
        /// TargetBuilding goes back to 0 and Elapsed too, so a new move doesn't start with the time
        /// of the last one.
        /// </summary>
        public void Clear()
        {
            Actor = null;
            Elapsed = default;
            Duration = default;
            TargetBuilding = default;
        }
    }

    public sealed class RoleIdParamClass
    {
        public uint RoleId;

        /// <summary>
        /// Gives 0, since there is only a number and no role reference to release.
        /// </summary>
        public void Clear()
        {
            RoleId = default;
        }
    }

    public sealed class ParabolaMoveParamClass
    {
        public GroupData? Group;
        public Vector3 StartPoint;
        public Vector3 EndPoint;
        public float XPercent;
        public float Height;
        public float Duration;

        /// <summary>
        /// Resets the curve's numbers with the group, so a height or duration left out later reads
        /// as 0 and not as that of the last flight.
        /// </summary>
        public void Clear()
        {
            Group = null;
            StartPoint = default;
            EndPoint = default;
            XPercent = default;
            Height = default;
            Duration = default;
        }
    }

    public sealed class BuffTransformParamClass
    {
        public RoleData? Role;
        public fix RotationSpeed;
        public fix ScaleSpeed;
        public bool IsAdd;

        /// <summary>
        /// IsAdd becomes false, so whoever reports an added transform must set it to true after
        /// clearing.
        /// </summary>
        public void Clear()
        {
            Role = null;
            RotationSpeed = default;
            ScaleSpeed = default;
            IsAdd = default;
        }
    }

    /// <summary>
    /// Write both roles for each switch, or the new one is paired with a role from the last.
    /// </summary>
    public sealed class SwithTroopClass
    {
        public RoleData? OriRole;
        public RoleData? TarRole;
    }

    /// <summary>
    /// Percent belongs to the Key sent with it, so the two are set together.
    /// </summary>
    public sealed class TowerDefenceMonsterCdParamClass
    {
        public int Key;
        public fix Percent;
    }
}
