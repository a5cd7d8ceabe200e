namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Settings.Models;

/// <summary>The dye that the player has selected but not bought yet. The hero's model already shows it.</summary>
public sealed class SelectColorData
{
    public List<ColorOverrideData> ColorOverrideData;
    public ArtifactType ArtifactType;

    /// <summary>Whether to restore the original colours of the item.</summary>
    public bool IsNeedResetColor;
}
