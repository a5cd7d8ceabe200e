namespace Korvo.Battle.Model;

/// <summary>Provides units as cards. Each call creates new ones.</summary>
public interface IBattleUnitSource
{
    /// <summary>The card of a unit; null if the source does not know the id.</summary>
    UnitDeckSlotModel GetBattleDeckSlotModel(string id);
    List<UnitDeckSlotModel> GetAllDeckSlotUnits();
}
