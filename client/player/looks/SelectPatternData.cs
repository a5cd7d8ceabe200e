namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Settings.Models;

/// <summary>The shield pattern that the player has selected but not bought yet.</summary>
public sealed class SelectPatternData
{
    public PatternOverrideData PatternOverride;
    public ArtifactType ArtifactType;

    /// <summary>Whether to remove the current pattern.</summary>
    public bool IsNeedResetPattern;
}
