namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Settings.Models;

/// <summary>The other item that a piece of equipment is about to look like.</summary>
public sealed class SelectTransmogData
{
    public PartOverrideData PartOverrideData;
    public ArtifactType ArtifactType;
}
