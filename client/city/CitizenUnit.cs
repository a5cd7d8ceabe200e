namespace Citizens;

using System.Numerics;
using DailyMissions;
using Korvo.CityTraffic;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.City;
using Korvo.Game.ItemRequests;
using Korvo.Game.SmallQuests;
using Korvo.Settings.Content;
using Korvo.Social;

/// <summary>A citizen in the streets, with his request, quest or battles.</summary>
public sealed class CitizenUnit(
    CitizetDto serverData,
    ItemRequestsStorage itemRequestsStorage,
    SpecialReactiveProperty<CityPivotsData> cityPivotsData,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    DailyMissionsController dailyMissionsController,
    SmallQuestsController smallQuestsController,
    InvestmentsController investmentsController
)
{
    /// <summary>The bubble above the citizen who offers investments; null for all others.</summary>
    public readonly InvestmentsBubbleData InvestmentsBubbleData =
        serverData.Id == InvestmentsBubbleData.Citizen ? new(investmentsController) : null;

    readonly CitizenConfig _citizenConfig = clientConfigs.Value?.GetCitizen(serverData.VisualId);

    [IsKey]
    public string Id => serverData.Id;
    public string PivotName => Id;
    public CameraPointType VisiblePosition => CameraPointType.CityCenter;
    public bool IsInvestmentsUnit => Id == InvestmentsBubbleData.Citizen;

    /// <summary>The citizen's request for an item; null if he has none.</summary>
    public ItemRequest ItemRequestData => itemRequestsStorage.GetItemRequest(Id);
    public bool IsHaveItemRequest => ItemRequestData != null;

    /// <summary>
    /// The position of the icon for the citizen's request. If the citizen also has a quest, the quest's icon is above
    /// the head, and the request's icon is beside it.
    /// </summary>
    public Vector2 RequestPlace => new(DailyMissionData == null && SmallQuestData == null ? 0 : -105, 66);

    /// <summary>The citizen's daily missions; null if he has none.</summary>
    public DailyMissionEntity DailyMissionData => dailyMissionsController.GetDailyQuest(Id);

    /// <summary>The citizen's single battle; null if he has none.</summary>
    public SmallQuestEntity SmallQuestData => smallQuestsController.GetSmallQuest(Id);
    public bool IsCourier => _citizenConfig?.IsCourier ?? false;

    /// <summary>Whether the citizen's model has been loaded.</summary>
    public bool IsInTown => cityPivotsData.Value.OrNull()?.PivotsData.GetValueOrDefault(Id).OrNull() != null;

    public string GetVisualId() => _citizenConfig?.UnitVisualId ?? "";

    public CustomPath GetCustomPath() => _citizenConfig?.CustomPath;

    public CustomAnim[] GetCustomAnims() => _citizenConfig?.CustomAnims;

    public float GetMovementSpeed() => _citizenConfig?.MovementSpeed ?? 1;

    /// <summary>
    /// Sets the citizen's model. From now on, bubbles and the camera find the model by the citizen's id.
    /// </summary>
    public void SetModel(SceneObject modelObject)
    {
        var pivot = modelObject.GetComponent<CityHouseTooltipPivot>();
        if (pivot == null)
        {
            pivot = modelObject.AddComponent<CityHouseTooltipPivot>();
            pivot.position = new(-2.5f, 0, 0); // The bubble appears at this distance from the model.
        }
        cityPivotsData.Value.OrNull()?.AddRuntimePivotData(Id, pivot);
    }

    public sealed class Factory : Factory<CitizetDto, CitizenUnit>;
}
