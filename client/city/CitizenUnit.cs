namespace Citizens;

using DailyMissions;
using Korvo.CityTraffic;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.City;
using Korvo.Game.SmallQuests;
using Korvo.Settings.Content;

/// <summary>A citizen in the streets, and what he has to offer.</summary>
public sealed class CitizenUnit(
    CitizetDto serverData, SpecialReactiveProperty<CityPivotsData> cityPivotsData, SpecialReactiveProperty<ClientConfigs> clientConfigs,
    DailyMissionsController dailyMissionsController, SmallQuestsController smallQuestsController)
{
    readonly CitizenConfig _citizenConfig = clientConfigs.Value?.GetCitizen(serverData.VisualId);

    public string Id => serverData.Id;
    /// <summary>Null if he has none.</summary>
    public DailyMissionEntity DailyMissionData => dailyMissionsController.GetDailyQuest(Id);
    public SmallQuestEntity SmallQuestData => smallQuestsController.GetSmallQuest(Id);
    public bool IsCourier => _citizenConfig?.IsCourier ?? false;

    public string GetVisualId() => _citizenConfig?.UnitVisualId ?? "";
    public CustomPath GetCustomPath() => _citizenConfig?.CustomPath;
    public CustomAnim[] GetCustomAnims() => _citizenConfig?.CustomAnims;
    public float GetMovementSpeed() => _citizenConfig?.MovementSpeed ?? 1;

    /// <summary>From now on, bubbles and the camera find him by his id.</summary>
    public void SetModel(SceneObject modelObject)
    {
        if (modelObject.Get<CityHouseTooltipPivot>() is not { } pivot) (pivot = modelObject.Add<CityHouseTooltipPivot>()).position = new(-2.5f, 0, 0);
        cityPivotsData.Value.OrNull()?.AddRuntimePivotData(Id, pivot);
    }

    public sealed class Factory : Factory<CitizetDto, CitizenUnit>;
}
