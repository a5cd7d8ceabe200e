namespace Korvo.Settings;

using Korvo.Engine;

/// <summary>The colours of a boss's health bar, one after another.</summary>
public sealed class BattleBossHPSettings
{
    public Color[] Colors = [];
}
