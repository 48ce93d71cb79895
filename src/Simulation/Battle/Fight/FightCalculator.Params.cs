namespace CSCommon.Fight;

public partial class FightCalculator
{
    /// <summary>
    /// One damage to one unit. Take a record, fill it and hand it to the calculator, which takes it back: nobody keeps one.
    /// </summary>
    public class TakeDamageParams
    {
        private static readonly ObjectPool<TakeDamageParams> Pool = new(() => new TakeDamageParams());

        public TakeDamageParams() => Reset();

        public TakeDamageParams(RoleData target, fix damage) => SetBasic(target, damage);

        public RoleData Target { get; set; } = null!;
        public fix Damage { get; set; }

        /// <summary>Who is credited with the damage.</summary>
        public RoleData? Attacker { get; set; }

        public DamageType DamageType { get; set; }
        public bool IsCritical { get; set; }

        /// <summary>Passes shields and pending factors.</summary>
        public bool IsTrueDamage { get; set; }

        public OtherDamageType OtherDamageType { get; set; }

        /// <summary>The skill, buff or effect that did it.</summary>
        public int SourceId { get; set; }

        public BulletBase? Bullet { get; set; }

        /// <summary>The target shows no reaction.</summary>
        public bool MaskRoleHurt { get; set; }

        /// <summary>Whole points added behind the shields.</summary>
        public int FixedDamage { get; set; }

        public static TakeDamageParams CreateDamage(RoleData target, fix damage, RoleData? attacker)
        {
            TakeDamageParams record = Pool.Add();
            record.Reset();
            return record.SetBasic(target, damage).WithAttacker(attacker);
        }

        public static TakeDamageParams CreateForNormalAttack(RoleData target, fix damage, RoleData? attacker, bool isCritical) =>
            CreateDamage(target, damage, attacker).WithDamageType(DamageType.NormalAttack).AsCritical(isCritical);

        public static TakeDamageParams CreateForSkill(RoleData target, fix damage, RoleData? attacker, bool isCritical) =>
            CreateDamage(target, damage, attacker).WithDamageType(DamageType.Skill).AsCritical(isCritical);

        public static TakeDamageParams CreateForTrueDamage(RoleData target, fix damage, RoleData? attacker, int sourceId) =>
            CreateDamage(target, damage, attacker).WithSourceId(sourceId).AsTrueDamage(true);

        public static TakeDamageParams CreateForBurn(RoleData target, fix damage, RoleData? attacker, int sourceId) =>
            CreateDamage(target, damage, attacker).WithOtherDamageType(OtherDamageType.Burn).WithSourceId(sourceId);

        public static TakeDamageParams CreateForCurse(RoleData target, fix damage, RoleData? attacker, int sourceId) =>
            CreateDamage(target, damage, attacker).WithOtherDamageType(OtherDamageType.Curse).WithSourceId(sourceId);

        public static TakeDamageParams CreateForPoison(RoleData target, fix damage) =>
            CreateDamage(target, damage, null).WithDamageType(DamageType.Poison);

        internal void Release() => Pool.Remove(this);

        public void Reset()
        {
            Target = null!;
            Damage = fix.Zero;
            Attacker = null;
            DamageType = DamageType.None;
            IsCritical = false;
            IsTrueDamage = false;
            OtherDamageType = OtherDamageType.None;
            SourceId = 0;
            Bullet = null;
            MaskRoleHurt = false;
            FixedDamage = 0;
        }

        public TakeDamageParams SetBasic(RoleData target, fix damage)
        {
            Target = target;
            Damage = damage;
            return this;
        }

        public TakeDamageParams WithAttacker(RoleData? attacker)
        {
            Attacker = attacker;
            return this;
        }

        public TakeDamageParams WithDamageType(DamageType type)
        {
            DamageType = type;
            return this;
        }

        public TakeDamageParams AsCritical(bool isCritical)
        {
            IsCritical = isCritical;
            return this;
        }

        public TakeDamageParams AsTrueDamage(bool isTrueDamage)
        {
            IsTrueDamage = isTrueDamage;
            return this;
        }

        public TakeDamageParams WithOtherDamageType(OtherDamageType kind)
        {
            OtherDamageType = kind;
            return this;
        }

        public TakeDamageParams WithSourceId(int sourceId)
        {
            SourceId = sourceId;
            return this;
        }

        public TakeDamageParams WithBullet(BulletBase? bullet)
        {
            Bullet = bullet;
            return this;
        }

        public TakeDamageParams WithMaskedHurt(bool isMasked)
        {
            MaskRoleHurt = isMasked;
            return this;
        }

        public TakeDamageParams WithFixedDamage(int fixedDamage)
        {
            FixedDamage = fixedDamage;
            return this;
        }
    }
}
