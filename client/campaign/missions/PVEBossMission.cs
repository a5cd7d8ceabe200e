namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A battle of the story against somebody with a name.</summary>
public sealed class PVEBossMission(MissionDTO config, MissionContext context) : BaseMission(config, context)
{
    public sealed class PVEBossMissionFactory : Factory<MissionDTO, PVEBossMission>;
}
