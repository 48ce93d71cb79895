using System.Numerics;

namespace CSCommon.FightStory;

/// <summary>
/// The scripts stage scenes in a running battle. A call acts on this client alone; an operation that came by the network
/// acts on every client, and its end is told to the scripts.
/// </summary>
public partial class FightStoryProxy(GameFacade facade) : Proxy(facade)
{
    private const int AppearEffect = 1522;
    private const float RemovalDelay = 0.3f;
    private const long MonsterPower = 1000;

    /// <summary>Of units that stand still by nature.</summary>
    private static readonly fix DefaultSpeed = 5;

    private StageProxy _stageProxy = null!;
    private RoleProxy _roleProxy = null!;
    private EffectProxy _effectProxy = null!;
    private BuildingProxy _buildingProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private SkillProxy _skillProxy = null!;
    private WildMonsterProxy _wildMonsterProxy = null!;

    /// <summary>What the scripts learn of a finished operation.</summary>
    private enum Operation
    {
        SpawnMonster = 1,
        RemoveMonster = 2,
        Move = 4,
        UpdatePosition = 25,
    }

    public override void Start()
    {
        _stageProxy = RetrieveProxy<StageProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _effectProxy = RetrieveProxy<EffectProxy>();
        _buildingProxy = RetrieveProxy<BuildingProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _skillProxy = RetrieveProxy<SkillProxy>();
        _wildMonsterProxy = RetrieveProxy<WildMonsterProxy>();
    }

    public override void Clear() => StopHellfire(0f);

    private static void Answer(Operation operation, string text = "") => HostLuaBridge.FightStoryOpCallBack((int)operation, text);

    public RoleData? GetRole(uint id) => _roleProxy.Manager.GetRole(id);

    /// <returns>The unit's id; 0 when the tables lack the monster.</returns>
    public uint SpawnMonster(int id, float x, float z, float rotation, bool netOp)
    {
        if (!_stageProxy.MayCome("monster"))
            return 0;
        MonsterData? monster = _roleProxy.AddMonster(id, MonsterPower, 0, false, new(x, fix.Zero, z), rotation, null);
        if (monster == null)
            return 0;
        monster.IgnoreCollision = true;
        PlayEffect(monster, AppearEffect);
        if (netOp)
            Answer(Operation.SpawnMonster, $"{monster.Id},{monster.SerialNumber}");
        return monster.Id;
    }

    public void RemoveMonster(uint id, bool netOp)
    {
        if (GetRole(id) is not { } role)
            return;
        if (netOp)
        {
            _roleProxy.RemoveRole(role);
            Answer(Operation.RemoveMonster);
            return;
        }
        PlayEffect(role, AppearEffect);
        Scheduler.Instance.DelayCall(RemovalDelay, new Removal(this, role).Run);
    }

    /// <summary>A call that waits. By then the unit may be gone, and its record another unit's.</summary>
    private sealed class Removal(FightStoryProxy story, RoleData role)
    {
        private readonly uint _id = role.Id;

        public void Run(float _)
        {
            if (story.GetRole(_id) == role)
                story._roleProxy.RemoveRole(role);
        }
    }

    public void RoleMoveToPos(uint id, float x, float z, float moveSpeed)
    {
        if (GetRole(id) is not { } role)
            return;
        if (moveSpeed > 0)
            role.Speed = moveSpeed;
        else if (role.Speed == fix.Zero)
            role.Speed = DefaultSpeed;
        _roleProxy.MoveRole(role, new(x, role.Position.y, z), static (reached, _) =>
        {
            if (reached)
                Answer(Operation.Move);
        });
    }

    public void UpdateRolePos(uint id, float x, float z, float rotation, bool netOp)
    {
        if (GetRole(id) is not { } role)
            return;
        role.Rotation = rotation;
        Place(role, new(x, role.Position.y, z));
        if (netOp)
            Answer(Operation.UpdatePosition);
    }

    private void Place(RoleData role, fix3 position)
    {
        role.Position = position;
        DispatchEvent(MEventType.SyncRolePositionAndRotation, role);
    }

    /// <param name="x">With z, how far from the unit.</param>
    public void PlayEffect(uint id, int effectId, float x, float z)
    {
        if (GetRole(id) is { } role)
            PlayEffect(role, effectId, x, z);
    }

    private void PlayEffect(RoleData role, int effectId, float x = 0f, float z = 0f) =>
        _effectProxy.AddEffect(role, effectId, role.Position.ToFloatVec() + new Vector3(x, 0f, z), 0f);

    public void RemoveEffect(uint id, int effectId) => _effectProxy.RemoveEffect(GetRole(id), effectId);

    public void PlayAnimation(uint id, string name)
    {
        if (GetRole(id) is not { } role)
            return;
        MEventType.AnimationParam.Role = role;
        MEventType.AnimationParam.Name = name;
        DispatchEvent(MEventType.PlayAnimation, MEventType.AnimationParam);
    }

    /// <summary>Each part of the colour from 0 to 255.</summary>
    public void ChangeRoleColor(uint id, int r, int g, int b)
    {
        if (GetRole(id) == null)
            return;
        MEventType.TowerDefenceUpdateSlotCostParam.SlotId = (int)id;
        MEventType.TowerDefenceUpdateSlotCostParam.Pos = new Vector3(r, g, b) / byte.MaxValue;
        DispatchEvent(MEventType.ChangeRoleColor, MEventType.TowerDefenceUpdateSlotCostParam);
    }

    /// <summary>The camera sees nothing but the units of the story.</summary>
    public void SetCameraCulling(bool enable) => DispatchEvent(MEventType.ChangeCameraCullingMask, enable);

    public void SetRoleFightStoryLayer(uint id, bool enable)
    {
        if (GetRole(id) != null)
            TellUnit(MEventType.SetRoleFightStoryLayer, id, enable);
    }

    private void TellUnit(int type, uint id, bool active)
    {
        MEventType.EventCommonDataParam1.SlotId = (int)id;
        MEventType.EventCommonDataParam1.Active = active;
        DispatchEvent(type, MEventType.EventCommonDataParam1);
    }

    public float GetRoleRotation(uint id) => GetRole(id)?.Rotation ?? fix.Zero;

    public uint GetControlHero() => _troopsProxy.ControlTroop?.MainLeader?.Id ?? 0;

    public void TDPauseGame(bool pause) => Pause = pause;
}
