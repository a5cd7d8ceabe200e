namespace Korvo.Battle.Model;

/// <summary>Has fighters, and makes a new card for one whenever it is asked.</summary>
public interface IBattleUnitSource
{
    /// <summary>The card of a unit; null for somebody whom the source does not know.</summary>
    UnitDeckSlotModel GetBattleDeckSlotModel(string id);
    List<UnitDeckSlotModel> GetAllDeckSlotUnits();
}
