namespace Korvo.Battle.Model;

using Korvo.Const.Battle;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;

/// <summary>Provides the units that fight for the player in each type of battle.</summary>
public sealed class BattleUnitSource(UnitStorage unitStorage, LabyrinthController labyrinthController)
{
    public UnitDeckSlotModel GetBattleDeckSlotModel(BattleType battleType, string id) =>
        SourceFor(battleType)?.GetBattleDeckSlotModel(id);

    public List<UnitDeckSlotModel> GetAllUnits(BattleType battleType) =>
        SourceFor(battleType)?.GetAllDeckSlotUnits() ?? [];

    /// <summary>
    /// The source of the units for a type of battle. The labyrinth has a squad of its own, without the player's other
    /// heroes.
    /// </summary>
    IBattleUnitSource SourceFor(BattleType battleType) =>
        battleType == BattleType.LABYRINTH ? labyrinthController.LabyrinthEntity : unitStorage;
}
