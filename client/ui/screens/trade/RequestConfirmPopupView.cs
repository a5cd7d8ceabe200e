namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.ItemRequests;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Asks for confirmation for each valuable item that the citizen would get. The trade continues when all are confirmed.
/// </summary>
public sealed class RequestConfirmPopupView : BaseWindow
{
    CacheDataController _cache;
    bool _isConfirmed;

    [Inject]
    void Construct(CacheDataController cache) => _cache = cache;

    public override void PrepareShow()
    {
        base.PrepareShow();
        _isConfirmed = false;
    }

    public void StartItemRequest()
    {
        if (_isConfirmed || _cache.GetData<ItemRequest>(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME) is not { } request)
            return;

        if (!request.IsAllItemsConfirmed)
            request.ConfirmCurrentItem();
        bool isAnyItemLeft = !request.IsAllItemsConfirmed;
        if (isAnyItemLeft)
        {
            Raise(CURRENT_ITEM_FOR_REQUEST_CONFIRMED);
            return;
        }

        _isConfirmed = true; // The trade continues when the popup has closed.
        GameEventMessage.SendBack(Object);
    }

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (_isConfirmed)
            Raise(ITEM_REQUEST_CONFIRMED);
        _isConfirmed = false;
    }
}
