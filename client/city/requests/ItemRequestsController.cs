namespace Korvo.Game.ItemRequests;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Sends the player's actions for the requests of citizens. The replies do not change the requests, because the server
/// sends all requests again after each action.
/// </summary>
public sealed class ItemRequestsController(
    ItemRequestsStorage itemRequestsStorage,
    RemoteCommunication remoteCommunication,
    UIMessenger uiMessenger,
    DynamicConfig dynamicConfig,
    GameMessenger gameMessenger
) : IInitializable, IDisposable
{
    bool _isDynamicConfigLoaded;

    /// <summary>
    /// Data that has arrived before the config was loaded. It is processed when the config is loaded.
    /// </summary>
    PlayerCityRequestsClientView _dataToBeProcessed;

    public void Initialize() => dynamicConfig.OnDataUpdated += OnDynamicConfigLoaded;

    public void Dispose() => dynamicConfig.OnDataUpdated -= OnDynamicConfigLoaded;

    public void UpdateData(PlayerCityRequestsClientView newData)
    {
        if (!_isDynamicConfigLoaded)
        {
            _dataToBeProcessed = newData;
            return;
        }

        itemRequestsStorage.UpdateData(newData);
        RaiseUpdated();
    }

    void OnDynamicConfigLoaded()
    {
        _isDynamicConfigLoaded = true;
        var waitingData = _dataToBeProcessed;
        if (waitingData == null)
            return;
        _dataToBeProcessed = null;
        UpdateData(waitingData);
    }

    // ---- actions; the callbacks receive true if the server has accepted the action ----

    /// <summary>Haggles for a higher or a lower price.</summary>
    public void ChangeRequestMode(
        ItemRequest itemRequest,
        CityRequestModeType changeDirection,
        Action<bool> completeCallback
    ) =>
        SendAction(
            RemoteEventName.city_request_mode,
            new RequestModePriceModel { RequestId = itemRequest.Uid, ModeType = changeDirection },
            completeCallback
        );

    public void RejectRequest(ItemRequest itemRequest, Action<bool> completeDelegate) =>
        SendAction(
            RemoteEventName.city_request_reject,
            new ItemRequestUseModel { RequestId = itemRequest.Uid },
            completeDelegate
        );

    public void ReplaceItem(ItemRequest itemRequest, ItemBase itemBase, Action<bool> onReplaceComplete) =>
        SendAction(
            RemoteEventName.replace_citizen_request_item,
            new ItemRequestReplaceModel { RequestId = itemRequest.Uid, ItemId = itemBase.Uid },
            onReplaceComplete
        );

    /// <param name="onSmallTalkComplete">Called with the change of the energy.</param>
    public void SmallTalk(ItemRequest itemRequest, Action<int> onSmallTalkComplete) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.city_request_small_talk,
            new ItemRequestSmallTalkModel { RequestId = itemRequest.Uid },
            reply =>
                HandleReply(reply, _ => onSmallTalkComplete?.Invoke((reply as SmallTalkResultModel)?.EnergyChange ?? 0))
        );

    /// <summary>Makes the deal. <see cref="RequestCompleteSignal"/> only reports that the server has replied.</summary>
    public void CompleteRequests(ItemRequest itemRequest, Action<bool> completeDelegate)
    {
        bool isBuyingSeveral = itemRequest is { ItemRequestType: ItemRequestType.buy, Count: >= 2 };
        if (isBuyingSeveral)
            remoteCommunication.InvokeEvent(
                RemoteEventName.city_request_some_items_complete,
                new ItemsRequestUseModel
                {
                    RequestId = itemRequest.Uid,
                    ItemsUID = itemRequest.GetUsedItemUids(),
                    TemplateId = itemRequest.GetUsedItemTemplate(),
                },
                OnReply
            );
        else
            remoteCommunication.InvokeEvent(
                RemoteEventName.city_request_complete,
                new ItemRequestUseModel { RequestId = itemRequest.Uid, ItemUID = itemRequest.RealItem?.Uid ?? "" },
                OnReply
            );

        void OnReply(RemoteModel reply)
        {
            HandleReply(reply, completeDelegate);
            gameMessenger.RaiseEvent(new RequestCompleteSignal());
            VantorLog.PrecreatedLogs.CityRequestEvent(
                $"{itemRequest.ItemRequestType}",
                itemRequest.RequestedItem?.ItemId ?? "",
                GetPriceType(itemRequest),
                (int)(itemRequest.ResultItem?.ItemCount ?? 0)
            );
        }
    }

    static string GetPriceType(ItemRequest request)
    {
        if (request.isPriceLow)
            return "decreased";
        return request.IsPriceHigh ? "increased" : "basic";
    }

    void SendAction(RemoteEventName name, IRemoteData request, Action<bool> onDone) =>
        remoteCommunication.InvokeEvent(name, request, reply => HandleReply(reply, onDone));

    void HandleReply(RemoteModel reply, Action<bool> onDone)
    {
        Error.ShowRefusal(reply, LogCategory.UI);
        onDone?.Invoke(reply.Error == ServerError.OK);
        RaiseUpdated(); // After a refusal, there is no new data that would raise this.
    }

    void RaiseUpdated() => uiMessenger.Raise(UIEvents.UIEventsName.ITEM_REQUESTS_UPDATED);
}
