using System.Numerics;

namespace ClientOnly.Fight.View;

public sealed partial class FightSacrificePetsView
{
    /// <summary>One pet on its way to the caster.</summary>
    private sealed class PetLinkView
    {
        /// <summary>How far the picture may run ahead of the battle.</summary>
        private const float Lead = 0.1f;

        /// <summary>What a pet loses of its size.</summary>
        private const float Shrinking = 0.9f;

        private readonly List<LineRenderer> _lines = [];
        private EffectPlay _effect;
        private Role _casterRole = null!;
        private Role _petRole = null!;
        private Vector3 _petOriPos;
        private float _localProgress;

        public FightSacrificePets.PetLink PetLink { get; private set; } = null!;

        public EffectView? EffectView => _effect.View;

        public void Init(FightSacrificePets.PetLink petLink, EffectView effectView, Role casterRole, Role petRole)
        {
            PetLink = petLink;
            _effect = new(effectView);
            _casterRole = casterRole;
            _petRole = petRole;
            _petOriPos = petRole.Position;
            _localProgress = 0f;
        }

        public void Clear()
        {
            if (PetLink.SacrificeProgress < fix.One)
            {
                // It was broken off, and the pet lives on.
                _petRole.Scale = 1f;
                _petRole.Position = _petRole.RealPosition;
            }
            PetLink = null!;
            _effect = default;
            _casterRole = _petRole = null!;
            _lines.Clear();
        }

        public void Update(float elapsed)
        {
            if (EffectView?.LoadedEffect is not { } loaded || !loaded.Alive())
                return;
            if (_lines.Count == 0)
                loaded.GetComponentsInChildren(_lines);
            if (_lines.Count == 0)
                return;
            float duration = PetLink.AnimationDuration;
            _localProgress = MathF.Min(
                MathF.Min(_localProgress + (duration > 0f ? elapsed / duration : elapsed), PetLink.SacrificeProgress + Lead), 1f);
            UpdateLinePositions();
            _petRole.Scale = 1f - Shrinking * _localProgress;
        }

        private void UpdateLinePositions()
        {
            Vector3 caster = _casterRole.Position;
            Vector3 end = Vector3.Lerp(_petOriPos, caster, _localProgress);
            foreach (LineRenderer line in _lines)
            {
                line.PointCount = 2;
                line.SetPoint(0, caster);
                line.SetPoint(1, end);
                line.WidthMultiplier = 1f + _localProgress;
            }
            _petRole.Position = end;
        }
    }
}
