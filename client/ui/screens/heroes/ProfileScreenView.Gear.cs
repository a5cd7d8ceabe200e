namespace Korvo.Game.ProfileWindow;

using Korvo.Core.Signals;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Const.UIEvents.UIEventsName;

// Previews, equips and removes items. Workers have neither weapons nor classes: "Hero" is null for them.
public sealed partial class ProfileScreenView
{
    /// <summary>Whether the player has tapped the highlighted item. If not, the hero wears it.</summary>
    bool _isInventoryItemSelectedByPlayer;

    /// <summary>The type of the weapon that the hero's model holds: the worn one, or one that he tries on.</summary>
    ArtifactType _lastWeaponType;

    /// <summary>Whether the hero presents his weapon when the next model has loaded.</summary>
    bool _isWeaponTypeDifferent;

    /// <summary>The type of the weapon that the hero wears, even while he tries on another one.</summary>
    ArtifactType MainHandType => Hero?.WeaponType ?? ArtifactType.Unarmed;

    // ---- preview ----

    void OnSelectArtifactInInventory()
    {
        _isInventoryItemSelectedByPlayer = true;
        if (Highlighted is { IsWeapon: true } weapon)
            SetNextWeapon(weapon.ArtifactType);
        else if (Highlighted != null)
            SetNextWeapon(MainHandType, isPresented: false);

        bool isPreviewRequested = TryOnArtifact(Highlighted);
        if (!isPreviewRequested)
        {
            ShowClassAndFaction();
            PrepareModelAnimation();
        }
        SetUsedArtifactStatus(isSelecting: true);
        Raise(PROFILE_UPDATE_UNIT);
    }

    public void DeselectItem()
    {
        Highlighted = null;
        TryOnArtifact(item: null);
        ShowClassAndFaction();
        Raise(PROFILE_UPDATE_UNIT);
    }

    /// <summary>
    /// Tries an item on: the server sends the preview. Without an item, or if the hero already wears the same one, ends
    /// the preview.
    /// </summary>
    /// <returns>True if a preview was requested.</returns>
    bool TryOnArtifact(ItemArtifact item)
    {
        bool needsPreview = item != null && !currentUnit.IsSameItem(item);
        if (needsPreview)
        {
            _remoteCommunication.InvokeEvent(
                RemoteEventName.try_on_artifact,
                new ModeHeroArtifactData
                {
                    UnitId = currentUnit.Id, // The server also knows a unit by its TemplateId, which is used below.
                    ArtifactId = item.Uid,
                    UnitType = currentUnit.UnitTypeForServer,
                },
                TryOnItemResponse
            );
        }
        else
        {
            ResetPreview();
            _gameMessenger.RaiseEvent(new PlayWeaponAnimationSignal(_isWeaponTypeDifferent));
        }
        UpdateWeaponType(item);
        return needsPreview;
    }

    void TryOnItemResponse(RemoteModel response)
    {
        if (Error.ShowRefusal(response, LogCategory.REMOTE))
            return;
        if (!IsAlive || response is not TryOnItemCallbackModel reply || Highlighted is not { } highlighted)
            return;

        // Ignores the reply if the player has selected another item or hero meanwhile.
        if (reply.Unit?.Id != currentUnit.Id || reply.ArtifactId != highlighted.Uid)
            return;

        if (Hero == null)
        {
            currentUnit.SetTempCharacteristics(reply.Unit.CalculateParameters);
            Raise(PROFILE_UPDATE_UNIT);
            return;
        }

        var item = _artifactsStorage.GetArtifactByUID(highlighted.Uid); // It may belong to another stack by now.
        Hero.SetTempServerData(reply.Unit, item);
        ShowClassAndFaction();
        UpdateCompatibleEquipmentAttention(item);
        PrepareModelAnimation();
        Raise(PROFILE_UPDATE_UNIT);
    }

    /// <summary>Updates the selected item and the preview after the hero or his items have changed.</summary>
    /// <returns>True if a new preview was requested.</returns>
    bool UpdateArtifact()
    {
        if (isInventoryOpened)
        {
            // The worn item may have changed, or belong to another hero. This keeps the highlighted one.
            SelectSlot(SelectedSlot);
            var item = Highlighted;
            if (item is { IsWeapon: true })
                SetNextWeapon(item.ArtifactType);

            bool isStillSelected = item != null && _isInventoryItemSelectedByPlayer && FindItemIndex(item) >= 0;
            if (!isStillSelected)
                Highlighted = EquippedItem;
            else if (TryOnArtifact(item))
                return true;
        }
        else
        {
            UpdateWeaponType(item: null);
        }
        ShowClassAndFaction();
        return false;
    }

    /// <summary>
    /// Sets the weapon that the next model holds. The hero presents it if it is of another type than the last one.
    /// </summary>
    void SetNextWeapon(ArtifactType type) => SetNextWeapon(type, isPresented: type != _lastWeaponType);

    void SetNextWeapon(ArtifactType type, bool isPresented)
    {
        _lastWeaponType = type;
        _isWeaponTypeDifferent = isPresented;
    }

    void ResetPreview()
    {
        Hero?.ResetTempServerData();
        (currentUnit as WorkerUnit)?.ResetTempCharacteristics();
        _lastWeaponType = MainHandType;
    }

    /// <summary>
    /// Prepares the animation of the next model: it goes on idling, or presents a new weapon. PROFILE_UPDATE_UNIT
    /// updates the model itself.
    /// </summary>
    void PrepareModelAnimation()
    {
        _gameMessenger.RaiseEvent<SynchronizeUnitModelSignal>(null);
        _gameMessenger.RaiseEvent(new PlayWeaponAnimationSignal(_isWeaponTypeDifferent));
    }

    // ---- equip and remove ----

    void ItemHeroEquip()
    {
        var item = Highlighted;
        if (item == null)
            return;

        // The hero wears the item from now on. The server sends the real state, also after a refusal.
        Hero?.ApplyTempServerData(item);
        SetNextWeapon(MainHandType, isPresented: false);
        ClearSelection(newSlot: item.Config.Slot);
        UpdateWeaponType(item);
        _playerController.EquipItem(
            item.Uid,
            item.ItemId,
            currentUnit.TemplateId,
            isPlayerUnit: Hero != null,
            OnEquipComplete
        );
        HideInventory(isDirectHide: false);
    }

    void OnEquipComplete(bool success, RemoteModel reply)
    {
        SetNextWeapon(MainHandType, isPresented: false);
        ShowNewEquipment();
    }

    void ItemHeroUnequip()
    {
        var item = Highlighted;
        if (item == null)
            return;

        ClearSelection(newSlot: item.Config.Slot);
        // This only sorts and marks the listed items. The next selected slot sets it again.
        _artifactsStorage.SetWeaponType(ArtifactType.Unarmed, ArtifactType.Unarmed, currentUnitRole: "");
        UpdateCompatibleEquipmentAttention(item: null);

        var worn = currentUnit.ItemBySlot(item.Config.Slot);
        if (worn != null)
        {
            _playerController.TakeOffItem(
                worn.Uid,
                worn.ItemId,
                currentUnit.TemplateId,
                isPlayerUnit: Hero != null,
                OnUnEquipComplete
            );
        }
        HideInventory(isDirectHide: false);
    }

    void OnUnEquipComplete(bool success, RemoteModel reply) => ShowNewEquipment();

    void ShowNewEquipment()
    {
        if (!IsAlive)
            return;

        ShowClassAndFaction();
        UpdateCompatibleEquipmentAttention(item: null);
        Raise(PROFILE_UPDATE_UNIT);
    }
}
