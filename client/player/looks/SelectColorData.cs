namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Settings.Models;

/// <summary>
/// The dye that the player is about to choose for a kind of equipment, shown on the hero before it is bought.
/// </summary>
public sealed class SelectColorData
{
    public List<ColorOverrideData> ColorOverrideData;
    public ArtifactType ArtifactType;

    /// <summary>Back to the colours that the item came with.</summary>
    public bool IsNeedResetColor;
}
