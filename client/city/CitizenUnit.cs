namespace Citizens;

using DailyMissions;
using Korvo.Game.SmallQuests;

/// <summary>A citizen in the streets, and what he has to offer.</summary>
public sealed class CitizenUnit(CitizetDto serverData, DailyMissionsController dailyMissionsController, SmallQuestsController smallQuestsController)
{
    public string Id => serverData.Id;
    /// <summary>Null if he has none.</summary>
    public DailyMissionsDto DailyMissionData => dailyMissionsController.GetDailyQuest(Id);
    public SmallQuestDTO SmallQuestData => smallQuestsController.GetSmallQuest(Id);

    public sealed class Factory : Korvo.Engine.Factory<CitizetDto, CitizenUnit>;
}
