namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The base of all popups about a single item. It shows a card for its type, and can lock it.</summary>
public abstract class ItemCardView : BasePopupView
{
    protected CacheDataController _cacheDataController;
    protected PlayerController _playerController;
    protected ArtifactsStorage _artifactsStorage;
    protected RuneController _runeController;

    NotificationController _notificationController;
    LockButtonAnimationComponent _lockButtonAnimation;

    [Inject]
    void ConstructCard(
        CacheDataController cache,
        PlayerController controller,
        Player player,
        RuneController runes,
        NotificationController notifications
    )
    {
        _cacheDataController = cache;
        _playerController = controller;
        _artifactsStorage = player.ArtifactsStorage;
        _runeController = runes;
        _notificationController = notifications;
    }

    protected ItemBase SelectedItem
    {
        get => _cacheDataController.GetData<ItemBase>(UIConst.SELECTED_ITEM_CACHE_NAME);
        set
        {
            _cacheDataController.AddCacheData(UIConst.SELECTED_ITEM_CACHE_NAME, value);
            Raise(UPDATE_ITEM_POPUP);
        }
    }

    /// <summary>Adds the subscriptions that last while the popup is shown.</summary>
    protected virtual void SubscribeToItem() => Subscribe(CHANGE_ITEM_LOCK_STATUS, TryChangeLockStatus);

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        SubscribeToItem();
        SetWaitingForReply(isWaiting: false);
        UpdateLockStatus();
    }

    protected override void OnFocused()
    {
        base.OnFocused();
        UpdateLockStatus();
    }

    protected override void _prefabsDataView_OnObjectAdded(int index, SceneObject added)
    {
        base._prefabsDataView_OnObjectAdded(index, added);
        _lockButtonAnimation = added.GetComponentInChildren<LockButtonAnimationComponent>();
        UpdateLockStatus();
    }

    /// <summary>
    /// Locks or unlocks the whole stack. The toast and the animation do not wait for the reply, so that the button
    /// reacts at once. After a refusal, it shows the old status again.
    /// </summary>
    public void TryChangeLockStatus()
    {
        if (SelectedItem is not ItemBaseStackable item)
            return;

        // Read now, because this stack may have lost the pieces when the reply arrives.
        string uid = item.Uid;
        string itemId = item.ItemId;
        bool isLocking = !item.IsLocked;
        SetWaitingForReply(isWaiting: true);
        _playerController.ChangeLockItemStatus(
            item.GetIdslist((int)item.ItemCount),
            isLocking,
            item.ItemType,
            () =>
            {
                if (!IsAlive)
                    return;

                SetWaitingForReply(isWaiting: false);
                // The item belongs to another stack now, unless the server has refused.
                if (SelectedItem == item && FindStack(uid, itemId) is { } newStack)
                    SelectedItem = newStack;
                UpdateLockStatus();
            }
        );

        string toast = isLocking ? "notifications.artifact_locked" : "notifications.artifact_unlocked";
        _notificationController.ShowToast(toast, seconds: 1);
        _lockButtonAnimation.OrNull()?.PlayLockAnimation();
    }

    /// <summary>Finds the stack to which the item belongs now. Locked items belong to a different stack.</summary>
    /// <param name="itemId">Only <see cref="ArtifactPopupView"/> needs this.</param>
    protected virtual ItemBase FindStack(string uid, string itemId) => _artifactsStorage.GetItemByUid(uid);

    /// <summary>
    /// Disables the buttons of the card until the server replies, because the item may be locked or sold by then. Back
    /// still works.
    /// </summary>
    protected void SetWaitingForReply(bool isWaiting) =>
        _prefabsDataView.GetComponent<CanvasGroup>().BlocksRaycasts = !isWaiting;

    void UpdateLockStatus() => _lockButtonAnimation.OrNull()?.UpdateLockStatus();

    /// <summary>For popups that can show gear. The selected item must be a piece of gear.</summary>
    protected void ShowRuneScreen()
    {
        var artifact = (ItemArtifact)SelectedItem;
        _runeController.SelectArtifact(artifact);
        if (_runeController.Runes.Count == 0)
            Raise(SHOW_CREATE_RUNE_CONFIRM_POPUP);
        else
            Raise(artifact.IsHaveRune ? SHOW_RUNE_CHANGE_POPUP : SHOW_RUNE_INSERT_POPUP);
    }
}
