namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A mission of the story or an event, with a boss.</summary>
public sealed class PVEBossMission(MissionDTO config, MissionContext context) : BaseMission(config, context)
{
    public sealed class PVEBossMissionFactory : Factory<MissionDTO, PVEBossMission>;
}
