/*
 * Adds only a factory for its own type to the behavior inherited from BaseMission.
 */
namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;

public sealed class RaidMission(MissionDTO config, MissionContext context) : BaseMission(config, context)
{
    public sealed class RaidMissionFactory : Factory<MissionDTO, RaidMission>;
}
