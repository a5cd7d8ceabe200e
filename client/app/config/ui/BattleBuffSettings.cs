namespace Korvo.Settings;

using System.Numerics;
using Korvo.Engine;

/// <summary>The visuals of healing numbers for one side of a battle.</summary>
public sealed class BattleBuffSettings
{
    public Color HealColor;
    public float Duration;
    public float FontSize;
    public Vector2 StartPosition;
    public Vector2 EndPosition;
}
