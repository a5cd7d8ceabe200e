namespace Korvo.Game.Player;

using Korvo.Const.Battle;
using Korvo.Game.DTO;

/// <summary>Anything that starts a battle: a mission on the map, a tower floor, a labyrinth cell.</summary>
public interface IMission
{
    List<ItemBase> Price { get; }
    List<ItemBase> AutoBattlePrice { get; }

    [Unused]
    float AutoBattleChance { get; }
    List<ItemBase> Reward { get; }

    /// <summary>The rewards that would be lost because their storage is full.</summary>
    List<ItemBase> PossibleMissedRewards { get; }
    string MissionId { get; }

    BattleType GetBattleType();
    string GetMissionType();

    /// <summary>The content that must be loaded before the battle.</summary>
    List<string> GetUsedResources();
    string GetMissionName();
}
