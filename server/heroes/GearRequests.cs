namespace Korvo.LocalServer;

using Korvo.Remote.RemoteData;
using static Korvo.Game.DTO.ArtifactSlot;

/// <summary>Equips heroes and workers with gear. Heroes can also wear gear that does not suit their role.</summary>
static class GearRequests
{
    const string WorkerUnitType = "worker";

    [Request(RemoteEventName.equip_artifact)]
    static void EquipItem(Turn turn, ModeHeroArtifactData request)
    {
        // The client shows the change before the server replies, so it needs the real state even after a refusal.
        turn.Refresh(RemoteEventName.player, RemoteEventName.notification_list);

        bool isForWorker = request.UnitType == WorkerUnitType;
        var item = turn.Account.GetItem(request.ArtifactId);
        var wornIds = GetEquippedIds(turn, request);
        var newIds = GetIdsAfterEquipping(turn, request, item);
        var replacedItems = turn.FindItems(wornIds.Except(newIds));
        // The new item may be worn by another hero or worker.
        foreach (var other in replacedItems.Append(item))
            RemoveFromWearer(turn, other);

        // This must follow the removal, because an item that is worn never counts as reserved.
        turn.Require(
            isForWorker || !turn.IsReservedForOtherHero(item, turn.GetHero(request.UnitId).TemplateId),
            TutorialItems.ReservedItemError
        );

        item.Status = ItemStatus.EQUIPPED;
        turn.Account.UnseenGear.Remove(item.Id);
        if (isForWorker)
        {
            var worker = GetWorker(turn, request);
            worker.Equip = newIds;
            turn.UpdateWorkerStats(worker);
        }
        else
        {
            var hero = turn.GetHero(request.UnitId);
            hero.EquippedArtifacts = newIds;
            turn.UpdateHeroStats(hero);
        }
        turn.Publish(new ItemEquipped(request.UnitId, item.TemplateId));
    }

    [Request(RemoteEventName.takeoff_artifact)]
    static void UnequipItem(Turn turn, ModeHeroArtifactData request)
    {
        // The client has already shown the change, so it needs the real state even after a refusal.
        turn.Refresh(RemoteEventName.player, RemoteEventName.notification_list);
        turn.Require(GetEquippedIds(turn, request).Contains(request.ArtifactId), "error_not_worn");
        RemoveFromWearer(turn, turn.Account.GetItem(request.ArtifactId));
    }

    [Request(RemoteEventName.try_on_artifact)]
    static TryOnItemCallbackModel TryOnItem(Turn turn, ModeHeroArtifactData request)
    {
        var newIds = GetIdsAfterEquipping(turn, request, turn.Account.GetItem(request.ArtifactId));
        var unit =
            request.UnitType == WorkerUnitType
                ? CreateWorkerPreview(turn, GetWorker(turn, request), newIds)
                : turn.PreviewHero(turn.GetHero(request.UnitId), hero => hero.EquippedArtifacts = newIds);
        return new() { Unit = unit, ArtifactId = request.ArtifactId };
    }

    static PlayerUnitDto CreateWorkerPreview(Turn turn, AccountWorkerModel worker, List<string> itemUids) =>
        new()
        {
            Id = worker.Id,
            TemplateId = worker.TemplateId,
            EquippedArtifacts = itemUids,
            CalculateParameters = turn.CalculateWorkerParameters(worker, itemUids),
        };

    /// <summary>
    /// The ids of the items that the unit will wear after equipping this one. The new item replaces the item in the
    /// same slot. A two-handed weapon also replaces the item in the other hand.
    /// </summary>
    static List<string> GetIdsAfterEquipping(Turn turn, ModeHeroArtifactData request, InventoryItemDto item)
    {
        var gear = turn.GetGearTemplate(item);
        var worn = turn.FindItems(GetEquippedIds(turn, request));

        if (request.UnitType == WorkerUnitType)
        {
            bool isWorkerSlot = gear.Slot >= Smith_Tool;
            turn.Require(isWorkerSlot, "error_wrong_slot");
        }
        else
        {
            var hero = turn.GetHero(request.UnitId);
            turn.Require(gear.Slot is MAIN_HAND or OFF_HAND or HEAD or BODY or AMULET or RING, "error_wrong_slot");
            bool isUnlocked = gear.Slot switch
            {
                AMULET => hero.IsCauUseAmulet,
                RING => hero.IsCanUseRing,
                _ => true,
            };
            turn.Require(isUnlocked, "error_slot_locked");
        }

        return
        [
            .. worn.Where(other => !ExcludeEachOther(gear, turn.GetGearTemplate(other))).Select(other => other.Id),
            item.Id,
        ];

        static bool ExcludeEachOther(ItemArtifactDTO a, ItemArtifactDTO b) =>
            a.Slot == b.Slot || a.IsTwoHanded && b.Slot == OFF_HAND || b.IsTwoHanded && a.Slot == OFF_HAND;
    }

    /// <summary>Takes an item off the hero or worker who wears it.</summary>
    static void RemoveFromWearer(Turn turn, InventoryItemDto item)
    {
        item.Status = ItemStatus.NORMAL;
        foreach (var hero in turn.Account.Heroes)
        {
            if (hero.EquippedArtifacts.Remove(item.Id))
                turn.UpdateHeroStats(hero);
        }
        foreach (var worker in turn.Account.Workers)
        {
            if (worker.Equip.Remove(item.Id))
                turn.UpdateWorkerStats(worker);
        }
    }

    static List<string> GetEquippedIds(Turn turn, ModeHeroArtifactData request) =>
        request.UnitType == WorkerUnitType
            ? GetWorker(turn, request).Equip
            : turn.GetHero(request.UnitId).EquippedArtifacts;

    static AccountWorkerModel GetWorker(Turn turn, ModeHeroArtifactData request) =>
        turn.Account.Workers.Find(worker => worker.Id == request.UnitId || worker.TemplateId == request.UnitId)
        ?? throw new Refusal(ServerError.ERROR_UNIT_NOT_FIND);
}

/// <summary>A hero or a worker has put on an item of this template.</summary>
public sealed record ItemEquipped(string Unit, string Item) : DomainEvent;
