namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>An ordinary mission of the story or an event, or a daily mission.</summary>
public sealed class PVEMission(MissionDTO config, MissionContext context) : BaseMission(config, context)
{
    public sealed class PVEMissionFactory : Factory<MissionDTO, PVEMission>;
}
