namespace Korvo.Settings;

using System.Numerics;
using Korvo.Engine;

/// <summary>The visuals of health bars and damage numbers for one side of a battle.</summary>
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

    /// <summary>The fraction of a unit's health from which a hit is shown as a large one.</summary>
    public float ALotDamagePercent;
}
