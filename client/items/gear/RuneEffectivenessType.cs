namespace Korvo.Game.DTO;

/// <summary>How well a rune works. It gets weaker if its level is too low for the weapon.</summary>
public enum RuneEffectivenessType
{
    NO_RUNE = 0,
    EFFECTIVE = 1,
    LOW_EFFECTIVE = 2,
    INEFFECTIVE = 3,
}
