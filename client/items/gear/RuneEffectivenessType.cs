namespace Korvo.Game.DTO;

/// <summary>How well a rune keeps up with the level of its weapon.</summary>
public enum RuneEffectivenessType
{
    NO_RUNE = 0,
    EFFECTIVE = 1,
    LOW_EFFECTIVE = 2,
    INEFFECTIVE = 3,
}
