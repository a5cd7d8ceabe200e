namespace Korvo.Battle.Model;

/// <summary>Creates cards for the player's units.</summary>
public interface IBattleUnitSource
{
    /// <summary>Creates the card of a unit; null if there is no unit with this id.</summary>
    UnitDeckSlotModel GetBattleDeckSlotModel(string id);
    List<UnitDeckSlotModel> GetAllDeckSlotUnits();
}
