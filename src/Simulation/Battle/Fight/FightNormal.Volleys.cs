using EmissionType = CSCommon.Skill.Data.BulletEmission.EmissionType;

namespace CSCommon.Fight;

// How the bullets of a volley leave. The attack point stays where the volley put it.
public sealed partial class FightNormal
{
    // A fan this close to a full circle is one: its first and last bullet don't fly the same way.
    private static readonly fix FullCircleMargin = 0.1f;

    // Serves one fight after the other.
    private BulletEmitter? _ownEmitter;

    private void SetEmitter()
    {
        _isShootEnd = Skill.Emission == null;
        if (Skill.Emission is not { } emission)
            return;
        _ownEmitter ??= new BulletEmitter(Attacker, Skill, Emit);
        _ownEmitter.Reuse(Attacker, Skill);
        _ownEmitter.Set(emission);
        _bulletEmitter = _ownEmitter;
        _skillProxy.EmissionLookAtTarget(Attacker, Skill, Target);
    }

    private void Emit(int bullet, bool reSelectTarget)
    {
        BulletEmission emission = Skill.Emission!;
        _attackPoint = GetAttackPoint();
        if (reSelectTarget || Target is not { IsDead: false })
            Target = NextTarget();
        if (Target is not { } target)
            return;
        TellVolley();
        bool isFollowing = Skill.TraceTime == -1 || _elapse < Skill.TraceTime;
        if (isFollowing)
            LookAtTarget();
        DecideBuffs();
        if (OverridePos != fix3.zero)
            _attackPoint = OverridePos;
        _attackPoint += emission.GetShootPoint(Attacker.Rotation);
        DeclineByVolley(emission);

        fix rotation = OverrideRotation != fix.Zero ? OverrideRotation : emission.Rotation;
        if (isFollowing && emission.Type != EmissionType.Random)
            rotation = FightMath.GetRotation(_attackPoint, target.Position);
        int count = int.Max(emission.Count, 1) + _bulletEmitter!.EmmitCountAdd;
        if (count <= 1 && emission.Type != EmissionType.Random)
            EmitOne(emission, rotation, target, isFollowing);
        else
            EmitMany(emission, rotation, count);
    }

    private RoleData? NextTarget() => TargetSelect?.FindTarget(Attacker, _attackPoint, fix.Zero);

    private void TellVolley()
    {
        MEventType.EmitBulletClassParam.Owner = Attacker;
        MEventType.EmitBulletClassParam.SkillData = Skill;
        _skillProxy.DispatchEvent(MEventType.EmitBullet, MEventType.EmitBulletClassParam);
    }

    // Extra volleys hold the first value for as many volleys as they are.
    private void DeclineByVolley(BulletEmission emission)
    {
        if (emission.TimesDecline is { Length: > 0 } declines)
            Skill.TimesDecline = declines[int.Clamp(emission.Times - _bulletEmitter!.Times - 1, 0, declines.Length - 1)];
    }

    private void EmitOne(BulletEmission emission, fix rotation, RoleData target, bool isFollowing)
    {
        switch (emission.Type)
        {
            case EmissionType.TargetPos:
                Shoot(target.Position, rotation, null);
                break;
            case EmissionType.TargetOffset:
                _attackPoint = PointBeside(target, emission);
                Shoot(_attackPoint, rotation, target);
                break;
            default:
                Shoot(_attackPoint, rotation, isFollowing ? target : null);
                break;
        }
    }

    private void EmitMany(BulletEmission emission, fix rotation, int count)
    {
        switch (emission.Type)
        {
            case EmissionType.Parallel:
                EmitRow(emission.Radians, rotation, count);
                break;
            case EmissionType.Random:
                fix half = emission.Radians * fix.Half;
                for (int i = 0; i < count; i++)
                    Shoot(_attackPoint, _fightProxy.Random.NextFix(rotation - half, rotation + half), null);
                break;
            case EmissionType.TargetPos:
                for (int i = 0; i < count; i++)
                    Shoot(Target?.Position ?? _attackPoint, rotation, null);
                break;
            case EmissionType.Salvo:
                EmitSalvo(rotation, count);
                break;
            case EmissionType.TargetOffset:
                for (int i = 0; i < count; i++)
                {
                    Target = NextTarget();
                    if (Target != null)
                        _attackPoint = PointBeside(Target, emission);
                    Shoot(_attackPoint, rotation, Target);
                }
                break;
            default:
                EmitFan(emission.Radians, rotation, count);
                break;
        }
    }

    // Of an even number, the bullet too many stands on the left.
    private void EmitRow(fix spacing, fix rotation, int count)
    {
        fix side = fix.PiOver2 + rotation;
        fix3 step = new fix3(fix.Cos(side), fix.Zero, fix.Sin(side)) * spacing;
        fix3 middle = _attackPoint;
        int first = -((count - 1) / 2);
        for (int i = 0; i < count; i++)
        {
            fix3 point = middle + step * (first + i);
            _bulletProxy.AddBullet(Attacker, Skill, null, point, rotation, point, 0, this);
        }
    }

    // Each bullet has a target of its own, as far as there are any.
    private void EmitSalvo(fix rotation, int count)
    {
        for (int i = 0; i < count; i++)
        {
            Target = NextTarget();
            if (Target == null)
                continue;
            TargetSelect!.Excludes.Add(Target);
            Shoot(_attackPoint, rotation, Target);
        }
        TargetSelect?.Excludes.Clear();
    }

    private void EmitFan(fix radians, fix rotation, int count)
    {
        fix step = radians / (radians + FullCircleMargin <= fix.PiTimes2 ? count - 1 : count);
        fix start = rotation + radians * fix.Half;
        for (int i = 0; i < count; i++)
            Shoot(_attackPoint, start - step * i, null);
    }

    private static fix3 PointBeside(RoleData target, BulletEmission emission) => emission.ShootPoint is [var offset, ..]
        ? target.Position + new fix3(offset.x, fix.Zero, offset.y)
        : target.Position;

    private void Shoot(fix3 start, fix rotation, RoleData? target) =>
        _bulletProxy.AddBullet(Attacker, Skill, target, start, rotation, _attackPoint, 0, this);
}
