namespace Korvo.Settings;

using System.Numerics;
using Korvo.Engine;

/// <summary>How health bars and the numbers of damage look on one side of a battle.</summary>
public sealed class BattleDamageSettings
{
    public Color HPBarColor;
    public Color DamageNormal;
    public Color DamageMagic;
    public float StartDamageSize;
    public float MaxDamageSize;
    public float MinDamageSize;
    public Vector2 TimeShow;
    public Vector2 TimeHide;
    public Vector2 StartPosition;
    public Vector2 EndPosition;

    /// <summary>In seconds.</summary>
    public float HPBarUpdateDelay,
        HPBarUpdateDuration;

    /// <summary>The share of health from which on a hit counts as large.</summary>
    public float ALotDamagePercent;
}
