namespace Korvo.Battle.Model;

using Korvo.Const.Battle;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;

/// <summary>Knows who fights for the player in each kind of battle.</summary>
public sealed class BattleUnitSource(UnitStorage unitStorage, LabyrinthController labyrinthController)
{
    public UnitDeckSlotModel GetBattleDeckSlotModel(BattleType battleType, string id) =>
        SourceFor(battleType)?.GetBattleDeckSlotModel(id);

    public List<UnitDeckSlotModel> GetAllUnits(BattleType battleType) =>
        SourceFor(battleType)?.GetAllDeckSlotUnits() ?? [];

    /// <summary>The player's own heroes stay out of the labyrinth, which has a squad of its own.</summary>
    IBattleUnitSource SourceFor(BattleType battleType) =>
        battleType == BattleType.LABYRINTH ? labyrinthController.LabyrinthEntity : unitStorage;
}
