/*
 * Keeps the clan's open aid requests as entities and the server's credits and honor points in one
 * record. Messages from the UI open the popups for requesting and giving, or collect items
 * directly. The player's actions go through Send, which runs its callback only for an accepted
 * reply of the expected type. The callbacks then book items, merge the changed requests by id and
 * raise OnRequestsDataUpdated, from which the badge source rebuilds its badge. Dispose must be
 * called to end the subscriptions made in the constructor.
 */
namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.ErrorService;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tools;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The requests for aid in the player's clan. The player can create requests, give items to other members, and collect
/// received items.
/// </summary>
[DataRoot("AidRequestsConroller")]
public sealed partial class AidRequestsConroller : IDisposable
{
    const string TryGiveItemMessage = "TryGiveAidItem";
    const string CollectMessage = "CollectAidRequests";

    readonly RemoteCommunication _remoteCommunication;
    readonly AidRequestEntity.Factory _requestFactory;
    readonly ItemHelper _itemHelper;
    readonly UIMessenger _uiMessenger;

    /// <summary>Null until the server has sent the list.</summary>
    AidRequestsDto _requestsData;
    /// <summary>
    /// Taken from the last full list; replies about single requests do not change it.
    /// </summary>
    long _refreshDate;

    /// <summary>Called after every change of the list.</summary>
    public Action OnRequestsDataUpdated;

    public AidRequestsConroller(
        RemoteCommunication remoteCommunication,
        AidRequestEntity.Factory entities,
        ItemHelper itemHelper,
        UIMessenger uiMessenger,
        DynamicConfig config,
        ItemFactory itemFactory,
        CraftStorage craftStorage,
        ArtifactsStorage inventory,
        CategoryFactory categoryFactory,
        CacheDataController cache,
        CreateAidRequestData.Factory newRequests,
        ChooseItemsForAidRequest.Factory gifts
    )
    {
        _remoteCommunication = remoteCommunication;
        _requestFactory = entities;
        _itemHelper = itemHelper;
        _uiMessenger = uiMessenger;
        _config = config;
        _itemFactory = itemFactory;
        _craftStorage = craftStorage;
        _inventory = inventory;
        _categoryFactory = categoryFactory;
        _cache = cache;
        _newRequestFactory = newRequests;
        _giftFactory = gifts;
        // Subscribed only after all fields are set, because the handlers use the cache, the
        // inventory and the factories.
        uiMessenger.Subscribe(TryGiveItemMessage, TrySelectItemsForAid);
        uiMessenger.Subscribe(ITEM_FOR_AID_REQUEST_SELECTED, TrySelectItemCountForNewRequest);
        uiMessenger.Subscribe(CollectMessage, CollectAidRequest);
    }

    /// <summary>
    /// Must mirror the subscriptions in the constructor, or the messenger would keep calling this
    /// object.
    /// </summary>
    public void Dispose()
    {
        _uiMessenger.Unsubscribe(TryGiveItemMessage, TrySelectItemsForAid);
        _uiMessenger.Unsubscribe(ITEM_FOR_AID_REQUEST_SELECTED, TrySelectItemCountForNewRequest);
        _uiMessenger.Unsubscribe(CollectMessage, CollectAidRequest);
    }

    public List<AidRequestEntity> AidRequests { get; } = [];
    public long CreditsCount => _requestsData?.CurrentCreditsCount ?? 0;
    public bool IsAnyCreditLeft => CreditsCount > 0;
    public long GainedHonorPoints => _requestsData?.GainedHonorPoints ?? 0;
    /// <summary>
    /// Also true if the list is empty.
    /// </summary>
    public bool IsNobodyElseAsking => AidRequests.TrueForAll(request => request.IsMineRequest);
    public int PlayerRequestsCount => AidRequests.Count(request => request.IsMineRequest);
    public int SecondsToRefresh => TimeTools.GetSecondsUntil(_refreshDate);

    public int GetPlayerRequestsCount() => PlayerRequestsCount;

    /// <summary>
    /// All elements of the list: first one with all of the player's own requests, then one for each request of another
    /// member.
    /// </summary>
    public List<BaseScrollElement> RequestsScrollElements
    {
        // Builds a new list on each access. With 2 own requests and 3 others it has 5 elements:
        // one for both own requests, the caption, and 3 for the others. Without others, only the
        // first remains, even if the player has no requests.
        get
        {
            var own = AidRequests.FindAll(request => request.IsMineRequest);
            var others = AidRequests.FindAll(request => !request.IsMineRequest);

            List<BaseScrollElement> elements = [new PlayerAidRequestScrollElemet(own)];
            if (others.Count > 0)
                elements.Add(new CaptionAidRequestScrollElement("aid.others".Translate()));
            elements.AddRange(others.Select(request => new OtherPlayerAidRequestScrollElemet(request)));
            return elements;
        }
    }

    // ---- updates from the server ----

    public void UpdateData(AidRequestsDto data)
    {
        _requestsData = data;
        _refreshDate = data.RefreshTimestamp;
        var requests = data.Requests ?? [];
        foreach (var request in requests)
            UpdateData(request);
        // Drops what the server no longer lists. If A and B are known and the list has B and C, B
        // is updated, C added and A removed here. A list without requests empties everything. The
        // views are notified once, after all of this.
        DeleteOldRequests(requests);
        OnRequestsDataUpdated?.Invoke();
    }

    /// <summary>Adds or updates a request, or removes it if it is finished.</summary>
    public void UpdateData(AidRequestDto data)
    {
        // Replies may lack a request, so null is accepted here and changes nothing.
        if (data?.Id == null || data.RequestedItem == null)
            return;

        var known = AidRequests.Find(request => request.Id == data.Id);
        if (known == null)
        {
            // The entity decides whether it is finished: with 5 of 5 items given, another member's
            // request is not added, but the player's own stays open until all 5 are collected.
            var request = _requestFactory.Create(data);
            if (!request.IsFinished)
                AidRequests.Add(request);
            return;
        }

        // The existing entity is kept and updated, so that views holding it stay subscribed to its
        // OnUpdated. That event is raised before a finished request leaves the list.
        known.Update(data);
        if (known.IsFinished)
            AidRequests.Remove(known);
    }

    public void DeleteOldRequests(List<AidRequestDto> open) =>
        AidRequests.RemoveAll(known => !open.Exists(request => request?.Id == known.Id));

    /// <summary>
    /// For a single changed request: unlike a full list, it leaves the other requests in place.
    /// </summary>
    public void UpdateDataWithNotification(AidRequestDto data)
    {
        UpdateData(data);
        OnRequestsDataUpdated?.Invoke();
    }

    /// <summary>
    /// Updates the credits. Does not notify the views, which show the new value with their next update.
    /// </summary>
    public void UpdateCredits(AidInquiryCreditResetModel model)
    {
        if (_requestsData == null)
            return; // The first list will contain the credits.

        _requestsData.CurrentCreditsCount = model.CurrentCreditsCount;
        _requestsData.MaxCreditsCount = model.MaxCreditsCount;
    }

    // ---- the player's actions ----

    /// <summary>Requests all aid requests from the server. They arrive in a separate event.</summary>
    public void UpdateRequestsList() =>
        Send<RemoteModel>(
            RemoteEventName.get_aid_inquiries,
            new SimpleStringDto(),
            _ => EngineConsole.Write("OnAidRequestsUpdated")
        );

    public void AddAidRequest(ShortItemDto requestedItem) =>
        Send<AidInquiryResponseModel>(
            RemoteEventName.inquire_aid,
            new AddAidRequest { Request = requestedItem },
            reply =>
            {
                // Must be calculated before the new credits are stored: 10 credits before and 7 in
                // the reply give a price of 3.
                long price = CreditsCount - reply.CurrentCreditsCount;
                RequestsData.CurrentCreditsCount = reply.CurrentCreditsCount;
                UpdateDataWithNotification(reply.CreatedRequest);

                var item = reply.CreatedRequest?.RequestedItem;
                if (item != null)
                    VantorLog.PrecreatedLogs.ClanRequestSend(item.Id, (int)item.Value, (int)price);
            }
        );

    public void FillAidRequest(ChooseItemsForAidRequest chooseData)
    {
        // Kept for the log below, because the update may already have removed the finished request
        // from the list.
        var request = chooseData.RequestEntity;
        var record = new FillAidRequestModel
        {
            AidRequestId = chooseData.RequestId,
            TransactionItems = chooseData.GetUsedItemsUids(),
            ItemsCount = chooseData.AcceptedItemsCount,
            ItemType = chooseData.RequestedItemType,
            ItemsTemplateId = chooseData.RequestedItemTemplate,
        };
        Send<FillAidRequestCallbackModel>(
            RemoteEventName.fill_aid_inquiry,
            record,
            reply =>
            {
                reply.SpentItems ??= [];
                // The counts are made negative first, so that the same inventory call that books
                // the added items can take these away.
                _itemHelper.SetCountToNegative(reply.SpentItems);
                _itemHelper.MakenIventoryChanges(reply.SpentItems);
                _itemHelper.MakenIventoryChanges(reply.AddedItems ?? []);

                // The difference must be taken before the total is overwritten: 120 points before
                // and 150 now give 30.
                long gainedPoints = reply.CurrentHonorPoints - GainedHonorPoints;
                RequestsData.GainedHonorPoints = reply.CurrentHonorPoints;
                UpdateDataWithNotification(reply.UpdatedRequest);
                VantorLog.PrecreatedLogs.ClanRequestFulfill(
                    record.ItemsTemplateId,
                    (int)record.ItemsCount,
                    (int)gainedPoints,
                    request.PlayerId,
                    request.CreationTime
                );
            }
        );
    }

    public void CollectAidRequest()
    {
        // Only own requests with something to collect: 7 received and 4 already collected leave 3,
        // so the id is sent.
        var readyIds = AidRequests
            .FindAll(request => request.IsMineRequest && request.CollectCount >= 1)
            .ConvertAll(request => request.Id);
        Send<CollectAidRequestCallbackModel>(
            RemoteEventName.collect_aid_inquiry,
            new AidInquiryCollectRequestModel { Inquiries = readyIds },
            reply =>
            {
                _itemHelper.MakenIventoryChanges(reply.AddedItems ?? []);
                // Updates each request without notifying, so that the views refresh once for all
                // of them. Requests that are now fully collected leave the list here.
                reply.UpdatedRequests?.ForEach(UpdateData);
                OnRequestsDataUpdated?.Invoke();
            }
        );
    }

    /// <summary>
    /// Matches the messenger's handler signature; the message itself is not used.
    /// </summary>
    void CollectAidRequest(UIMessage message) => CollectAidRequest();

    /// <summary>The server's data. Creates an empty record if a reply arrives before the first list.</summary>
    AidRequestsDto RequestsData => _requestsData ??= new();

    /// <summary>
    /// Common path of all requests. A refusal is shown to the player and ends the action, so
    /// callbacks need no error handling. An accepted reply of another type than T is ignored;
    /// UpdateRequestsList passes the base type RemoteModel because it needs nothing from the reply.
    /// </summary>
    void Send<T>(RemoteEventName name, IRemoteData request, Action<T> onAccepted)
        where T : RemoteModel =>
        _remoteCommunication.InvokeEvent(
            name,
            request,
            reply =>
            {
                bool isRefused = Error.ShowRefusal(reply, LogCategory.UI);
                if (!isRefused && reply is T answer)
                    onAccepted(answer);
            }
        );
}
