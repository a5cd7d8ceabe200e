namespace Korvo.Game.Player;

using Korvo.Const.Battle;
using Korvo.Game.DTO;

/// <summary>
/// Whatever a battle can be started for: a place on the map, a floor of the tower, a cell of the labyrinth.
/// </summary>
public interface IMission
{
    List<ItemBase> Price { get; }
    List<ItemBase> AutoBattlePrice { get; }

    [Unused]
    float AutoBattleChance { get; }
    List<ItemBase> Reward { get; }

    /// <summary>The rewards for which the player has no room.</summary>
    List<ItemBase> PossibleMissedRewards { get; }
    string MissionId { get; }

    BattleType GetBattleType();
    string GetMissionType();

    /// <summary>The content that has to be on the device before the battle.</summary>
    List<string> GetUsedResources();
    string GetMissionName();
}
