namespace Korvo.App;

using Korvo.Engine;

/// <summary>The colours of the cells on a battlefield. They can match the ground of its arena.</summary>
public sealed record CellsColors
{
    public Color _availableColor = Color.Parse("#2FA8FF84");
    public Color _ghostColor = Color.Parse("#FFD23AC0");
    public Color _unavailableColor = Color.Parse("#FF5A4840");
    public Color _blockedButHoleColor = Color.Parse("#8A7BD840");
    public Color _unavailableInUpdateColor = Color.Parse("#FF5A4800");
    public Color _blockedButHoleInUpdateColor = Color.Parse("#8A7BD800");
    public Color _unavailableBlinkColor = Color.Parse("#FF5A48D0");
    public Color _blockedButHoleBlinkColor = Color.Parse("#8A7BD8D0");
    public Color _colorXrayRed = Color.Parse("#FF5A48");
    public Color _colorXray = Color.Parse("#8A7BD8");
}
