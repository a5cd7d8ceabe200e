namespace Korvo.Battle.Model;

using Korvo.Const.Battle;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;

/// <summary>Creates the cards of the player's units for each type of battle.</summary>
public sealed class BattleUnitSource(UnitStorage unitStorage, LabyrinthController labyrinthController)
{
    public UnitDeckSlotModel GetBattleDeckSlotModel(BattleType battleType, string id) =>
        GetSource(battleType)?.GetBattleDeckSlotModel(id);

    public List<UnitDeckSlotModel> GetAllUnits(BattleType battleType) =>
        GetSource(battleType)?.GetAllDeckSlotUnits() ?? [];

    /// <summary>Returns the source of the player's units. The labyrinth has its own squad.</summary>
    IBattleUnitSource GetSource(BattleType battleType) =>
        battleType == BattleType.LABYRINTH ? labyrinthController.LabyrinthEntity : unitStorage;
}
