namespace Korvo.Game.SmallQuests;

using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The battle that a citizen asks for.</summary>
public sealed class SmallQuestMission(MissionDTO config, MissionContext context) : BaseMission(config, context)
{
    public override BattleType GetBattleType() => BattleType.SMALL_QUEST;
}
