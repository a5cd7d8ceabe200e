namespace Korvo.LocalServer;

using Korvo.Remote.RemoteData;
using static Korvo.Game.DTO.ArtifactSlot;

/// <summary>Equips heroes and workers with gear. Heroes can also wear gear that does not suit their role.</summary>
static class GearRequests
{
    const string Worker = "worker";

    [Request(RemoteEventName.equip_artifact)]
    static void Equip(Turn turn, ModeHeroArtifactData request)
    {
        // The client shows the change before the server replies, so it needs the real state even after a refusal.
        turn.Refresh(RemoteEventName.player, RemoteEventName.notification_list);
        var item = turn.Account.Item(request.ArtifactId);
        var worn = WornBy(turn, request);
        var outfit = With(turn, request, item);
        foreach (var other in turn.Records(worn.Except(outfit)).Append(item))
            Release(turn, other);
        turn.Require(
            request.UnitType == Worker || !turn.IsKeptForLesson(item, turn.Hero(request.UnitId).TemplateId),
            Tutorial.Kept
        );
        item.Status = ItemStatus.EQUIPPED;
        turn.Account.UnseenGear.Remove(item.Id);
        if (request.UnitType == Worker)
        {
            var worker = WorkerOf(turn, request);
            worker.Equip = outfit;
            turn.Recompute(worker);
        }
        else
        {
            var hero = turn.Hero(request.UnitId);
            hero.EquippedArtifacts = outfit;
            turn.Recompute(hero);
        }
        turn.Announce(new Equipped(request.UnitId, item.TemplateId));
    }

    [Request(RemoteEventName.takeoff_artifact)]
    static void TakeOff(Turn turn, ModeHeroArtifactData request)
    {
        turn.Refresh(RemoteEventName.player, RemoteEventName.notification_list);
        turn.Require(WornBy(turn, request).Contains(request.ArtifactId), "error_not_worn");
        Release(turn, turn.Account.Item(request.ArtifactId));
    }

    [Request(RemoteEventName.try_on_artifact)]
    static TryOnItemCallbackModel TryOn(Turn turn, ModeHeroArtifactData request)
    {
        var outfit = With(turn, request, turn.Account.Item(request.ArtifactId));
        var unit =
            request.UnitType == Worker
                ? Dressed(turn, WorkerOf(turn, request), outfit)
                : turn.Imagine(turn.Hero(request.UnitId), hero => hero.EquippedArtifacts = outfit);
        return new() { Unit = unit, ArtifactId = request.ArtifactId };
    }

    static PlayerUnitDto Dressed(Turn turn, AccountWorkerModel worker, List<string> outfit) =>
        new()
        {
            Id = worker.Id,
            TemplateId = worker.TemplateId,
            EquippedArtifacts = outfit,
            CalculateParameters = turn.WorkerParameters(worker, outfit),
        };

    /// <summary>
    /// The items that the unit will wear after equipping this one. It replaces the item in the same slot, and a
    /// two-handed weapon also replaces the one in the other hand.
    /// </summary>
    static List<string> With(Turn turn, ModeHeroArtifactData request, InventoryItemDto item)
    {
        var gear = turn.Gear(item);
        var worn = turn.Records(WornBy(turn, request));
        if (request.UnitType == Worker)
            turn.Require(gear.Slot >= Smith_Tool, "error_wrong_slot");
        else
        {
            var hero = turn.Hero(request.UnitId);
            turn.Require(gear.Slot is MAIN_HAND or OFF_HAND or HEAD or BODY or AMULET or RING, "error_wrong_slot");
            turn.Require(
                gear.Slot switch
                {
                    AMULET => hero.IsCauUseAmulet,
                    RING => hero.IsCanUseRing,
                    _ => true,
                },
                "error_slot_locked"
            );
        }
        return [.. worn.Where(other => !Clash(gear, turn.Gear(other))).Select(other => other.Id), item.Id];

        static bool Clash(ItemArtifactDTO a, ItemArtifactDTO b) =>
            a.Slot == b.Slot || a.IsTwoHanded && b.Slot == OFF_HAND || b.IsTwoHanded && a.Slot == OFF_HAND;
    }

    /// <summary>Takes an item off the hero or worker who wears it.</summary>
    static void Release(Turn turn, InventoryItemDto item)
    {
        item.Status = ItemStatus.NORMAL;
        foreach (var hero in turn.Account.Heroes.Where(hero => hero.EquippedArtifacts.Remove(item.Id)))
            turn.Recompute(hero);
        foreach (var worker in turn.Account.Workers.Where(worker => worker.Equip.Remove(item.Id)))
            turn.Recompute(worker);
    }

    static List<string> WornBy(Turn turn, ModeHeroArtifactData request) =>
        request.UnitType == Worker ? WorkerOf(turn, request).Equip : turn.Hero(request.UnitId).EquippedArtifacts;

    static AccountWorkerModel WorkerOf(Turn turn, ModeHeroArtifactData request) =>
        turn.Account.Workers.Find(worker => worker.Id == request.UnitId || worker.TemplateId == request.UnitId)
        ?? throw new Refusal(ServerError.ERROR_UNIT_NOT_FIND);
}

/// <summary>A hero or a worker has put on an item of this template.</summary>
public sealed record Equipped(string Unit, string Item) : DomainEvent;
