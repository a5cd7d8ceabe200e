namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Engine;

public enum AttackType
{
    Unknown,
    Ranged,
    Melee,
    Effect,
}

public enum DmgType
{
    Normal,
    Magic,
}

/// <summary>A hit of an attack on one target.</summary>
public struct AttackInfo
{
    public IAttackTarget Attacker;
    public AttackType AttackType;
    public IAttackTarget Target;

    /// <summary>The effects of this hit alone. So far, no ability has more than one.</summary>
    public ContentReference[] Effects;
    public Vector3 TargetPosition;
    public Vector3? EffectPosition;
    public bool IsCrit;
    public bool IsDodge;
    public DmgType DamageType;
    public int Heal;
    public float Radius;
    public bool IsShowBlood;

    /// <summary>
    /// Whether <see cref="Effects"/> only appear together with the damage, and not when the target dodges.
    /// </summary>
    public bool IsNeedToShowFx;

    int _damageCurrent;
    int _damageOverall;
    int _damageRemain;

    /// <summary>The attack's previous target, where the effect of this hit starts; null for the first hit.</summary>
    public IAttackTarget PreviousTarget;

    /// <summary>
    /// Makes sure that a hit is shown only once, because <see cref="Messenger.UpdateFireSignal"/>, the impact of an
    /// effect and a spell can all report it. All copies of the hit share this object. If null, the hit is always shown.
    /// </summary>
    internal Showing SharedState;

    /// <summary>
    /// Gets the part of the damage that is shown now. Sets the whole damage of the hit. Both are the same, unless
    /// <see cref="UpdateDamage"/> splits it.
    /// </summary>
    public int Damage
    {
        readonly get => _damageCurrent;
        set
        {
            _damageCurrent = value;
            _damageOverall = value;
            _damageRemain = value;
        }
    }

    [Unused]
    public readonly int DamageRemain => _damageRemain;

    [Unused]
    public readonly bool IsLastDamage => _damageRemain == 0;

    /// <summary>Splits the damage: the first call sets it to this fraction, the second call to the rest.</summary>
    [Unused]
    public AttackInfo UpdateDamage(float damagePercent)
    {
        bool isFirstPart = _damageRemain == _damageOverall;
        if (!isFirstPart)
            return SetRemainDamage();

        _damageCurrent = (int)(_damageRemain * damagePercent);
        if (_damageCurrent <= 0 && _damageOverall >= 1)
            _damageCurrent = 1;
        _damageRemain -= _damageCurrent;
        return this;
    }

    /// <summary>Sets the damage to the part that has not been shown yet.</summary>
    [Unused]
    public AttackInfo SetRemainDamage()
    {
        _damageCurrent = _damageRemain;
        _damageRemain = 0;
        return this;
    }

    /// <summary>Returns true only to the first caller, which then shows the hit.</summary>
    internal readonly bool TryClaimDisplay()
    {
        if (SharedState == null)
            return true;

        bool isFirst = !SharedState.IsDone;
        SharedState.IsDone = true;
        return isFirst;
    }

    internal sealed class Showing
    {
        public bool IsDone;
    }
}
