/*
 * Lets the player choose a new look for one item, and sends the choice to the server as a single
 * request. PrepareShow clears the old selection, and each later selection event runs
 * ChangeHeroModel, which updates the preview and the price. BuySkin and ResetToStandard build a
 * request and keep it in _cachedAddModel. A confirmation event, from a popup or raised directly by
 * BuySkin, makes ApplyCachedCustomizations send it. The reply either leaves the screen open after
 * a refusal, or logs the change and closes the screen.
 */
namespace Korvo.Game.ProfileWindow;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Game.Skins;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.Settings.Content;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Changes the appearance of the item in the selected slot. The hero's model previews all changes; one request buys
/// them.
/// </summary>
public sealed partial class CustomizationScreenView : BaseWindow
{
    const float CameraYAngle = -183;

    [Authored("switch")]
    CraftModeSwitchComponent _modeSwitchComponent;

    [Authored("transmogs")]
    SceneObject _transmogTabObject;

    [Authored("skins")]
    SceneObject _skinTabObject;

    CacheDataController _cacheDataController;
    ProfileSceneController _profileSceneController;
    SkinStorage _skinStorage;
    SkinController _skinController;
    ArtifactsStorage _artifactsStorage;
    NotificationController _notificationController;
    ItemFactory _itemFactory;
    SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    ShopStorage _shopStorage;
    TimeoutsStorage _timeoutsStorage;

    /// <summary>The request that is waiting for the player's confirmation; null after it has been sent.</summary>
    AddCustomizationModel _cachedAddModel;
    /// <summary>
    /// Keeps its value while the screen is hidden, so that the next opening can start on the same
    /// tab.
    /// </summary>
    bool _isSkinTabActive;
    /// <summary>
    /// Blocks BuySkin and ResetToStandard from the moment a request is sent until its reply arrives
    /// or the screen is prepared again.
    /// </summary>
    bool _isWaitCustomizationResponse;

    [Inject]
    void CustomizationConstruct(
        CacheDataController cache,
        ProfileSceneController scene,
        SkinStorage skins,
        SkinController skinController,
        ArtifactsStorage storage,
        NotificationController notifications,
        ItemFactory itemFactory,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        ShopStorage shop,
        TimeoutsStorage timeouts
    )
    {
        _cacheDataController = cache;
        _profileSceneController = scene;
        _skinStorage = skins;
        _skinController = skinController;
        _artifactsStorage = storage;
        _notificationController = notifications;
        _itemFactory = itemFactory;
        _clientConfigs = clientConfigs;
        _shopStorage = shop;
        _timeoutsStorage = timeouts;
    }

    PlayerUnit Hero => _cacheDataController.GetData(UIConst.SELECTED_UNIT_CACHE_NAME) as PlayerUnit;
    ArtifactSlotData Slot => _cacheDataController.GetData<ArtifactSlotData>(UIConst.SELECTED_SLOT);
    ItemArtifact Item => Slot?.OriginalArtifact;

    /// <summary>
    /// Drops any request and waiting state left from the last opening, even if no item is selected.
    /// The rest needs an item.
    /// </summary>
    public override void PrepareShow()
    {
        base.PrepareShow();
        _isWaitCustomizationResponse = false;
        _cachedAddModel = null;
        if (Item is not { } item)
            return;

        _skinStorage.SetSkinItemType(item);
        _profileSceneController.SetCameraRotationY(CameraYAngle, instant: false, Slot.Slot);
        // The selection must be empty before the price is updated, otherwise choices made for the
        // previous item could count for this one.
        _skinStorage.ClearSelectedData();
        _skinStorage.UpdatePrice(item, resetSkins: [], returnedItems: []);
        // Checks the skin slots here as well, because SetCustomizeMode(true) returns without
        // touching the tabs if the item has none. Passing false makes such an item open on the
        // transmog tab.
        SetCustomizeMode(_isSkinTabActive && item.Config.SkinSlots.Count > 0);
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // One handler serves all four selections, because it recomputes the whole preview: a new
        // shape, for example, can also affect skins and colours.
        Subscribe(DYE_ITEM_SELECTED, ChangeHeroModel);
        Subscribe(TRANSMOG_ITEM_SELECTED, ChangeHeroModel);
        Subscribe(SKIN_ITEM_SELECTED, ChangeHeroModel);
        Subscribe(PATTERN_ITEM_SELECTED, ChangeHeroModel);
        Subscribe(TRANSMOG_DESTROY_POPUP_CONFIRM, ApplyCachedCustomizations);
        Subscribe(RESET_TO_STANDARD_CONFIRM, ApplyCachedCustomizations);
    }

    protected override void PrepareHide()
    {
        _profileSceneController.SetCameraRotationY(
            UnitScreenView._defaultCameraYAngle,
            instant: false,
            ArtifactSlot.Unknown // shows the whole hero
        );
        // Removes the previewed look, which would otherwise stay on the hero after the player
        // leaves without buying.
        Hero?.ResetOnlyVisual();
        base.PrepareHide();
    }

    public void SetCustomizeMode(bool isSkinTabActive)
    {
        // The pattern also matches a missing item or a missing list, so the skin tab stays closed
        // in these cases too.
        if (isSkinTabActive && Item?.Config.SkinSlots is not { Count: > 0 })
            return;

        _isSkinTabActive = isSkinTabActive;
        _modeSwitchComponent.SetActiveMode(isSkinTabActive);
        _transmogTabObject.SetActive(!isSkinTabActive);
        _skinTabObject.SetActive(isSkinTabActive);
    }

    public void GoToShop()
    {
        _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_RUBIES_ID);
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }

    // ---- buying ----

    public void BuySkin()
    {
        if (_isWaitCustomizationResponse || Item is not { } item)
            return;

        var request = CreateRequest();
        request.AddSkinData(item, _skinStorage.SelectedSkins.Values, _skinStorage.SelectedTransmog, _artifactsStorage);
        request.AddColorData(item, _skinStorage.SelectedDye);
        request.AddPatternData(item, _skinStorage.SelectedPattern);
        // The result describes the item that the transmog uses up, and is null if there is none.
        var consumed = request.AddTransmogData(item, _skinStorage.SelectedTransmog);
        _cacheDataController.AddCacheData(UIConst.SELECTED_CUSTOMIZATION_ADD_MODEL, request);

        // The popup that asks for confirmation shows what is used up or lost.
        _cacheDataController.AddCacheData(
            UIConst.ITEM_ARTIFACT_TO_DESTROY,
            consumed == null ? null : new ArtifactToTransmogData(consumed)
        );
        _cacheDataController.AddCacheData(
            UIConst.RESETTED_ITEMS,
            new ResettedItemsData([.. GetReplacedItems(request, item), .. consumed?.LostItems ?? []])
        );

        // Must be set before the events below, because ApplyCachedCustomizations does nothing
        // without a stored request.
        _cachedAddModel = request;
        // All three parts must hold: no item is used up, no part of the look is reset, and there
        // is neither a price nor a returned item. A change that uses up nothing but has a
        // ComplexPrice therefore goes on to the next check.
        bool hasNothingToConfirm =
            consumed == null
            && !request.IsHaveResettedItems
            && _skinStorage.OperationPrice is { ComplexPrice: null, ReturnedItems: null };
        if (hasNothingToConfirm)
        {
            ApplyCachedCustomizations();
            return;
        }

        // One reason is enough to ask. While the warning's timeout is still running, a change with
        // a low ruby price whose used item needs no confirmation skips the popup. The event raised
        // instead reaches ApplyCachedCustomizations through the subscription in
        // ShowAnimationStart.
        bool mustConfirm =
            _timeoutsStorage.IsEnded(TimeoutType.CustomizationDestroyWarning)
            || _skinStorage.IsSkinOperationHighPriceInRuby
            || consumed is { IsConfirmRequired: true };
        if (mustConfirm)
            Raise(SHOW_DESTROY_ITEM_ARTIFACT_POPUP_NODE);
        else
            Raise(TRANSMOG_DESTROY_POPUP_CONFIRM);
    }

    /// <summary>Asks for confirmation before all changes to the item's appearance are removed.</summary>
    void ResetToStandard()
    {
        if (_isWaitCustomizationResponse || Item is not { } item)
            return;

        // Replaces any request that BuySkin left unconfirmed. It is sent on
        // RESET_TO_STANDARD_CONFIRM; if the player declines, it stays here until another request
        // replaces it or the screen is prepared again.
        _cachedAddModel = CreateRequest();
        // Adds one reset skin for each slot in use, so an item without skins adds none.
        _cachedAddModel.AddSkinData(
            item,
            item.UsedSkins.Keys.Select(_itemFactory.GetResetSkin),
            selectedTransmog: null,
            _artifactsStorage
        );
        _cachedAddModel.AddColorData(item, _itemFactory.GetResetDye());
        _cachedAddModel.AddPatternData(item, _itemFactory.GetResetPattern());
        _cachedAddModel.AddTransmogData(item, _itemFactory.GetResetTransmogItem());
        _cacheDataController.AddCacheData(
            UIConst.RESETTED_ITEMS,
            new ResettedItemsData([.. GetReplacedItems(_cachedAddModel, item)])
        );
        Raise(SHOW_CUSTOMIZATION_RESET_POPUP_NODE);
    }

    /// <summary>
    /// Needs a selected hero and a selected item, since it reads both without a check.
    /// </summary>
    AddCustomizationModel CreateRequest() => new() { UnitId = Hero.Id, ItemId = Item.Uid };

    /// <summary>
    /// The parts of the item's appearance that the request removes or replaces. Skins are not included, because they
    /// are returned.
    /// </summary>
    static IEnumerable<ItemBase> GetReplacedItems(AddCustomizationModel request, ItemArtifact item) =>
        item.LostItems.Where(look =>
            look.ItemType switch
            {
                ItemType.TRANSMOG => request.TransmogDetails.ResetTransmog || request.IsHaveTransmog,
                ItemType.DYE => request.ColorDetails is { ResetColor: true } or { ColorTemplateId: not null },
                ItemType.SHIELD_PATTERN => request.PatternDetails is { ResetPattern: true } or { PatternId: not null },
                _ => false,
            }
        );

    void ApplyCachedCustomizations()
    {
        var request = _cachedAddModel;
        if (request == null)
            return;

        // Cleared before sending, so that a second confirmation event finds no request and cannot
        // send the same one twice.
        _cachedAddModel = null;
        _isWaitCustomizationResponse = true;
        _skinController.ApplyCustomizations(request, reply => ApplySkinItemResponse(reply, request));
    }

    void ApplySkinItemResponse(RemoteModel reply, AddCustomizationModel request)
    {
        // Comes before the refusal check, so that the player can try again after a refusal. The
        // sent request is gone by then, and BuySkin builds a new one from the selection.
        _isWaitCustomizationResponse = false;
        if (Error.ShowRefusal(reply, LogCategory.REMOTE))
            return;

        // The selection may have changed while the request was running. Without an item the log
        // entry is skipped, but the player still sees the message and the screen still closes.
        if (Item is { } item)
        {
            _skinStorage.SetSkinItemType(item);
            var skins = request.SkinDetails;
            var color = request.ColorDetails;
            var transmog = request.TransmogDetails;
            // Describes the request, not the item's new state. Skin ids are joined with a
            // semicolon after each, so "a" and "b" give "a;b;". Entries without an id are left out
            // of that text, and resets are logged as separate flags.
            VantorLog.PrecreatedLogs.SendItemCustomization(
                Slot.Artifact.ItemRarity.ToString(),
                Slot.SlotName,
                string.Concat(
                    skins
                        .Where(skin => !string.IsNullOrEmpty(skin.SkinTemplateId))
                        .Select(skin => skin.SkinTemplateId + ";")
                ),
                skins.Exists(skin => skin.ResetSkin),
                color.ColorTemplateId ?? "",
                color.ResetColor,
                transmog.TransmogTemplateId ?? "",
                transmog.ResetTransmog
            );
            AppsflyerAccumulativeEventController.Event("item_customization");
        }
        _notificationController.ShowToast("notifications.customization_applied");
        GoBackIfOpen();
    }
}
