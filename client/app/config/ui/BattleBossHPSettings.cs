namespace Korvo.Settings;

using Korvo.Engine;

/// <summary>The colours that a boss's health bar goes through.</summary>
public sealed class BattleBossHPSettings
{
    public Color[] Colors = [];
}
