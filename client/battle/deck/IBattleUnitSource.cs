namespace Korvo.Battle.Model;

/// <summary>Has fighters, and makes a new card for one whenever it is asked.</summary>
public interface IBattleUnitSource
{
    /// <summary>Null for somebody whom it does not know.</summary>
    UnitDeckSlotModel GetBattleDeckSlotModel(string id);
    List<UnitDeckSlotModel> GetAllDeckSlotUnits();
}
