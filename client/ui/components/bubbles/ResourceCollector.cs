namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>Collects the resources of a building, one request at a time. They fly to their counters.</summary>
public sealed class ResourceCollector : Component
{
    [Authored("fly")]
    FlyItemComponent _flyItemComponent;

    ExtractedResourceController _controller;
    NotificationController _notificationController;
    ItemFactory _itemFactory;
    bool _isRequestInProcess;

    [Inject]
    void Construct(
        ExtractedResourceController controller,
        NotificationController notificationController,
        ItemFactory itemFactory
    )
    {
        _controller = controller;
        _notificationController = notificationController;
        _itemFactory = itemFactory;
    }

    // Allows new requests, because the reply to the last one may have been lost with the connection.
    protected override void OnEnabled() => _isRequestInProcess = false;

    public void Collect(CityHouse house)
    {
        if (_isRequestInProcess || house?.ExtractedResource is not { CountReactive.Value: > 0 } resource)
            return;

        // IsCanCollectResources is up to a second old, and the player may have made room since.
        resource.UpdateCount();
        if (!resource.IsCanCollectResources.Value)
        {
            _notificationController.ShowToast("notifications.inventory_is_full");
            return;
        }

        _isRequestInProcess = true;
        _controller.CollectResourcesRequest(house.Type, resource.Config.Id, OnReply);
    }

    // The controller has already shown an error.
    void OnReply(RemoteModel reply)
    {
        _isRequestInProcess = false;
        if (
            !IsActiveAndEnabled
            || reply is not ExtractedResourcesCollectResultModel { Error: ServerError.OK, Reward: { } reward }
        )
            return;

        foreach (var record in reward)
        {
            var item = _itemFactory.GetItem(record);
            if (item != null)
                _flyItemComponent.CreateFlyingItem(item);
        }
    }
}
