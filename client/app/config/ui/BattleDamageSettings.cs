namespace Korvo.Settings;

using System.Numerics;
using Korvo.Engine;

/// <summary>How health bars and the numbers of damage look on one side of a battle.</summary>
public sealed class BattleDamageSettings
{
    public Color HPBarColor,
        DamageNormal,
        DamageMagic;
    public float StartDamageSize,
        MaxDamageSize,
        MinDamageSize;
    public Vector2 TimeShow,
        TimeHide,
        StartPosition,
        EndPosition;

    /// <summary>In seconds.</summary>
    public float HPBarUpdateDelay,
        HPBarUpdateDuration;

    /// <summary>The share of health from which on a hit counts as large.</summary>
    public float ALotDamagePercent;
}
