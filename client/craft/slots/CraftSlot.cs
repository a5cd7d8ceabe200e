namespace Korvo.Game.Craft;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Tools;

/// <summary>
/// One running craft, or the empty place for one. Between the server's records it works out for itself how far the
/// craft has come.
/// </summary>
public sealed class CraftSlot(
    Formulas formulas,
    ItemFactory itemFactory,
    RequirementsController requirementsController,
    PlayerLimits playerLimits
) : IComparable<CraftSlot>
{
    /// <summary>As it was when the price was last asked for.</summary>
    public readonly SpecialReactiveProperty<bool> IsCanUpgradeForFree = new(false);
    public CraftItem craftItem;
    public CraftDto craftProgressData;

    [Unused]
    public WorkerUnit WorkerUnit;

    ItemBase _intermediateItem;

    public CraftSlot Self => this;
    public string CraftUid => craftProgressData?.Uid ?? "";
    public bool IsCaftExist => craftProgressData != null;
    public bool IsCanTakeResult => IsCaftExist && ElapsedSeconds == 0;
    public bool IsCraftInProcess => ElapsedSeconds != 0;
    public bool IsMergeRecipe => craftItem?.RecipeType == RecipeTypes.Merge;

    [Unused]
    public bool IsContainOffer => craftProgressData?.IsOffered ?? false;

    [Unused]
    public string OfferId => craftProgressData?.OfferId;

    /// <summary>The seconds that are left, in spite of its name.</summary>
    public int ElapsedSeconds => IsCaftExist ? GetCurrentCraftTime(craftProgressData.TotalProgressNeed) : 0;

    /// <summary>From 0 to 1.</summary>
    public float DonePart => IsCraftInProcess ? GetCurrentProgress() / craftProgressData.TotalProgressNeed : 1;

    /// <summary>The same up to the stop of a chain, if it has one before it.</summary>
    public float PartToStop => IsCraftInProcess ? GetCurrentProgress() / craftProgressData.IntermediateProgressNeed : 1;

    [Unused]
    public int FullCraftTime => GetFullCraftTime();

    [Unused]
    public bool IsNeedShowStandardTimer => !IsChainCraft && IsCraftInProcess;

    [Unused]
    public bool IsNeedShowChainTimer => IsChainCraft && !IsInterrupted && IsCraftInProcess;

    public bool IsChainCraft => craftProgressData?.Type == CraftType.COMPLEX;

    /// <summary>The chain has a stop, at which the player takes what it has made or lets it go on.</summary>
    public bool IsCanBeInterrupted =>
        IsChainCraft && craftProgressData.TotalProgressNeed != craftProgressData.IntermediateProgressNeed;
    public bool IsInterrupted => GetInterruptedStatus();
    public int SecondsToInterrupt => IsCaftExist ? GetCurrentCraftTime(craftProgressData.IntermediateProgressNeed) : 0;
    public ItemBase IntermediateItem => GetIntermediateItem();

    public bool IsWorkerSetted => WorkerUnit != null;

    [Unused]
    public bool IsCanSetRecipe => IsWorkerSetted && !IsCaftExist;
    public bool IsBusy => IsWorkerSetted && IsCaftExist;

    [Unused]
    public string WorkerUid => WorkerUnit?.Id ?? "";

    [Unused]
    public string WorkerName => WorkerUnit?.NameLocale ?? "";

    [Unused]
    public AvatarSourceData WorkerAvatar => WorkerUnit?.AvatarData;
    public int AdaptiveLevel => WorkerUnit?.AdaptiveLevel ?? 0;

    /// <summary>The work that is done on it in an hour.</summary>
    public double Speed =>
        IsCaftExist ? CraftRules.Pace(craftItem.GetModifiedEfficiency(), craftProgressData.TotalProgressNeed) : 0;

    /// <summary>What ends soonest comes first, and empty slots last.</summary>
    (bool IsEmpty, int SecondsLeft, DateTimeOffset End) SortKey =>
        IsCaftExist ? (false, ElapsedSeconds, GetCraftEndTime()) : (true, 0, default);

    /// <summary>Each slot looks at the clock only once, or the order could change while it is being made.</summary>
    public static List<CraftSlot> Sorted(IEnumerable<CraftSlot> slots) => [.. slots.OrderBy(slot => slot.SortKey)];

    public int CompareTo(CraftSlot other) => other == null ? 1 : SortKey.CompareTo(other.SortKey);

    [Unused]
    public void SetWorker(WorkerUnit workerUnit) => WorkerUnit = workerUnit;

    public void SetCraftData(CraftItem newCraftItem, CraftDto craftData)
    {
        craftItem = newCraftItem;
        craftProgressData = craftData;
        craftItem.SetSpeedUpFunction(GetSpeedUpCost);
    }

    public float GetCurrentProgress() =>
        IsCaftExist
            ? CraftRules.Progress(
                craftProgressData,
                Speed,
                TimeTools.Now - TimeTools.GetLocalTime(craftProgressData.ProgressTime)
            )
            : 0;

    /// <summary>How long so much work takes here.</summary>
    public float ProgressToSeconds(float remainingProgress) => CraftRules.Seconds(remainingProgress, Speed);

    /// <summary>The seconds until it has come so far.</summary>
    public int GetCurrentCraftTime(float progressNeed) =>
        CraftRules.WholeSeconds(ProgressToSeconds(progressNeed - GetCurrentProgress()));

    public DateTimeOffset GetCraftEndTime() => TimeTools.GetLocalTime(craftProgressData.VisibleEndTime);

    /// <summary>No record says when a craft began.</summary>
    [Unused]
    public int GetFullCraftTime() => 0;

    /// <param name="costValue">The price of an hour.</param>
    public long GetSpeedUpCost(long costValue)
    {
        bool isTutorialOver = requirementsController.IsRequirementsCompleted(playerLimits.SoftTutorFinishMission);
        long price = CraftRules.HurryPrice(formulas, ElapsedSeconds, costValue, isTutorialOver);
        IsCanUpgradeForFree.Value = price == 0;
        return price;
    }

    public bool GetInterruptedStatus() =>
        IsCanBeInterrupted && GetCurrentProgress() >= craftProgressData.IntermediateProgressNeed;

    public ItemBase GetIntermediateItem() =>
        _intermediateItem ??= craftProgressData?.IntermediateCraftReward is [var first, ..]
            ? itemFactory.GetItem(first, null)
            : null;

    [Unused]
    public ModifierTargetType GetTargetModifierType() =>
        craftItem?.GetTargetModifierType() ?? ModifierTargetType.craft_effectiveness;

    /// <summary>A worker without this skill counts with his main one.</summary>
    [Unused]
    public int GetSlotEfficiency(string effectiveCharacteristicId)
    {
        if (WorkerUnit is not { } worker)
            return 0;
        var skill = worker.CharacteristicsContainer.GetStat(effectiveCharacteristicId) ?? worker.MainCharacteristic;
        return skill?.IntValue ?? 0;
    }

    public sealed class Factory : Factory<CraftSlot>;
}
