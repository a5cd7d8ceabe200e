namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Settings.Models;

/// <summary>The shield pattern that the player is about to choose.</summary>
public sealed class SelectPatternData
{
    public PatternOverrideData PatternOverride;
    public ArtifactType ArtifactType;

    /// <summary>Back to the plain shield.</summary>
    public bool IsNeedResetPattern;
}
