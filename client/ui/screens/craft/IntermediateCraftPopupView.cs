namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shown when a chain of crafts has paused. The player takes the result so far, or continues.</summary>
public sealed class IntermediateCraftPopupView : AskingPopupView
{
    [Authored("fly")]
    FlyItemComponent _flyItemComponent;
    CraftController _craftController;
    CacheDataController _cacheDataController;

    [Inject]
    void Construct(CraftController crafts, CacheDataController cache)
    {
        _craftController = crafts;
        _cacheDataController = cache;
    }

    CraftSlot Slot => _cacheDataController.GetData<CraftSlot>(UIConst.CRAFT_SELECTED_SLOT_CACHE_NAME);

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Subscribe<RequestToServerSignal>(OnRequest);
        // The screen below opens the shop when this popup has closed.
        Subscribe(NEED_GO_TO_SHOP, () => GameEventMessage.SendBack(Object));
    }

    public void TakeIntermediateItem() => Raise(CRAFT_SLOT_TAKE_INTERMEDIATE_RESULT);

    /// <summary>Continues the chain. If it was sped up before, the result arrives at once.</summary>
    public void ContinueCraft()
    {
        if (Slot is { } slot)
            _craftController.ContinueCraft(slot.CraftUid, (_, _, _, _) => FlyItem(slot.craftItem.MainItemResult));
    }

    void OnRequest(RequestToServerSignal signal)
    {
        bool isCollect = signal.RequestName == RemoteEventName.craft_helper_intermediate_collect;
        if (!isCollect && signal.RequestName != RemoteEventName.craft_helper_intermediate_continue)
            return;

        SetLocked(isLocked: signal.RequestState == RequestToServerSignal.RequestStates.Started);
        if (_isServerOperationStarted)
            return;

        if (isCollect && signal.IsOk)
            FlyItem(Slot?.IntermediateItem);
        GoBackIfOpen();
    }

    void FlyItem(ItemBase item)
    {
        if (item != null && IsAlive)
            _flyItemComponent.CreateFlyingItem(item);
    }
}
