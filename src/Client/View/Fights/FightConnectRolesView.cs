namespace ClientOnly.Fight.View;

/// <summary>Beams from the caster to its targets. They are drawn as long as the battle keeps them, also after the animation.</summary>
public sealed partial class FightConnectRolesView : FightAnimatedView
{
    private readonly List<RoleLinkView> _roleLinkViews = [];
    private readonly SchedulerCallback _onUpdate;
    private FightConnectRoles? _fightConnectRoles;
    private bool _isAnimationOver;

    public FightConnectRolesView() => _onUpdate = OnUpdate;

    protected override SkillData.AttackAnimationInfo? RunAnimation => null;

    public override void StartFight(Role attacker, FightBase fightBase)
    {
        CleanupAllRoleLinks();
        IsStopped = _isAnimationOver = false;
        _fightConnectRoles = fightBase as FightConnectRoles;
        if (_fightConnectRoles != null)
        {
            _fightConnectRoles.OnRoleLinkCreated += OnRoleLinkCreated;
            _fightConnectRoles.OnRoleLinkDestroyed += OnRoleLinkDestroyed;
            for (int i = 0; i < _fightConnectRoles.RoleLinks.Count; i++)
                OnRoleLinkCreated(_fightConnectRoles.RoleLinks[i]);
        }
        RepeatCall(0f, _onUpdate);
        if (Skill.AttackAnimation is { Length: > 0 })
            StartAnimation();
        else
            FightEnd();
    }

    public override void StopFight()
    {
        IsStopped = true;
        ReleaseAttacker();
        CleanupAllRoleLinks();
    }

    public override void Destroy() => CleanupAllRoleLinks();

    protected override void FightEnd()
    {
        if (IsStopped)
            return;
        if (!Attacker.IsPlaying && Attacker.IsFighting)
            Attacker.Any(false);
        _isAnimationOver = true;
    }

    /// <summary>Shows none any more, and hears of none.</summary>
    private void CleanupAllRoleLinks()
    {
        foreach (RoleLinkView view in _roleLinkViews)
            Release(view);
        _roleLinkViews.Clear();
        CancelCallback(_onUpdate);
        if (_fightConnectRoles == null)
            return;
        _fightConnectRoles.OnRoleLinkCreated -= OnRoleLinkCreated;
        _fightConnectRoles.OnRoleLinkDestroyed -= OnRoleLinkDestroyed;
        _fightConnectRoles = null;
    }

    private void OnRoleLinkCreated(RoleLink roleLink)
    {
        foreach (RoleLinkView view in _roleLinkViews)
        {
            if (view.RoleLink == roleLink)
                return;
        }
        if (roleLink.EffectId == 0)
        {
            Log.Warning("没有设置连线特效ID");
            return;
        }
        if (RoleMediator.GetRole(roleLink.Target.Id) is not { } target || EffectMediator.AddEffect(Attacker, roleLink.EffectId) is not { } effect)
            return;
        _roleLinkViews.Add(new RoleLinkView(roleLink, effect, Attacker, target));
    }

    private void OnRoleLinkDestroyed(RoleLink roleLink)
    {
        for (int i = _roleLinkViews.Count - 1; i >= 0; i--)
        {
            if (_roleLinkViews[i].RoleLink != roleLink)
                continue;
            Release(_roleLinkViews[i]);
            _roleLinkViews.RemoveAt(i);
        }
    }

    private void Release(RoleLinkView view) => EffectMediator.RemoveEffect(view.EffectView);

    private void OnUpdate(float elapsed)
    {
        for (int i = 0; i < _roleLinkViews.Count; i++)
            _roleLinkViews[i].Update();
        // Until the battle's attack is over no other may have this view: where the last target has fallen, new ones are linked.
        if (!_isAnimationOver || _roleLinkViews.Count > 0 || _fightConnectRoles is { IsRunning: true })
            return;
        CleanupAllRoleLinks();
        FightMediator.FightEnd(this);
    }

    /// <summary>One beam.</summary>
    private sealed class RoleLinkView(RoleLink roleLink, EffectView effectView, Role casterRole, Role targetRole)
    {
        private readonly List<LineRenderer> _lines = [];
        private readonly EffectPlay _effect = new(effectView);
        private LinkEffect? _linkEffect;

        public RoleLink RoleLink => roleLink;

        public EffectView? EffectView => _effect.View;

        public void Update()
        {
            if (EffectView?.LoadedEffect is not { } loaded || (_lines.Count == 0 && !FindLines(loaded)))
                return;
            foreach (LineRenderer line in _lines)
            {
                line.PointCount = 2;
                line.SetPoint(0, casterRole.Position);
                line.SetPoint(1, targetRole.Position);
                line.WidthMultiplier = roleLink.Width;
            }
            if (!_linkEffect.Alive())
                return;
            if (_linkEffect.Point1.Alive())
                _linkEffect.Point1.Position = casterRole.Position;
            if (_linkEffect.Point2.Alive())
                _linkEffect.Point2.Position = targetRole.Position;
        }

        private bool FindLines(SceneObject loaded)
        {
            if (!loaded.Alive())
                return false;
            loaded.GetComponentsInChildren(_lines);
            _linkEffect = loaded.GetComponentInChildren<LinkEffect>();
            // Its line is drawn from here.
            if (_linkEffect != null)
                _linkEffect.Enabled = false;
            return _lines.Count > 0;
        }
    }
}
