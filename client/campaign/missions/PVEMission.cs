namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>An ordinary battle of the story, or one beside it.</summary>
public sealed class PVEMission(MissionDTO config, MissionContext context) : BaseMission(config, context)
{
    public sealed class PVEMissionFactory : Factory<MissionDTO, PVEMission>;
}
