namespace Korvo.App;

using Korvo.Engine;

/// <summary>The colours of a battle's cells, chosen to stand out against the ground of its arena.</summary>
public sealed record CellsColors
{
    public Color _availableColor, _unavailableColor, _blockedButHoleColor;
    public Color _unavailableInUpdateColor, _blockedButHoleInUpdateColor;
    public Color _unavailableBlinkColor, _blockedButHoleBlinkColor;
    public Color _ghostColor, _colorXrayRed, _colorXray;
}
