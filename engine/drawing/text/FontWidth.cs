namespace Korvo.Engine;

/// <summary>How narrow the letters are; the game's font has all three.</summary>
public enum FontWidth
{
    Normal,
    SemiCondensed,
    Condensed,
}
