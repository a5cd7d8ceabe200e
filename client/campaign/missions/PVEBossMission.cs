namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A battle of the story against somebody with a name.</summary>
public sealed class PVEBossMission(MissionDTO config, MissionContext context) : BaseMission(config, context)
{
    /// <summary>He falls for good, and nothing comes after him.</summary>
    public bool IsEndOfStory => IsLastMission && ReplayIsNotAllowed && NextMissionsId is not { Count: > 0 };

    public sealed class PVEBossMissionFactory : Factory<MissionDTO, PVEBossMission>;
}
