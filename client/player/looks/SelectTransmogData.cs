namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Settings.Models;

/// <summary>The transmog that the player has selected for a type of gear, but not bought yet.</summary>
public sealed class SelectTransmogData
{
    public PartOverrideData PartOverrideData;
    public ArtifactType ArtifactType;
}
