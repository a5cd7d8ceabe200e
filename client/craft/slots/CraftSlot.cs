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
/// A slot with a running craft, or an empty one. Computes the progress since the server's last record. Each craft gets a
/// new slot, with a recipe object of its own.
/// </summary>
public sealed class CraftSlot(
    Formulas formulas,
    ItemFactory itemFactory,
    RequirementsController requirementsController,
    PlayerLimits playerLimits
) : IComparable<CraftSlot>
{
    /// <summary>Whether the craft can be finished for free. Updated each time that the price is read.</summary>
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

    /// <summary>The remaining seconds, despite the name.</summary>
    public int ElapsedSeconds => IsCaftExist ? GetCurrentCraftTime(craftProgressData.TotalProgressNeed) : 0;

    /// <summary>The progress, from 0 to 1.</summary>
    public float DonePart => IsCraftInProcess ? GetCurrentProgress() / craftProgressData.TotalProgressNeed : 1;

    /// <summary>
    /// The progress up to the intermediate stop of a chain, from 0 to 1. Without a stop, or after the player has
    /// continued the chain, the same as <see cref="DonePart"/>.
    /// </summary>
    public float PartToStop => IsCraftInProcess ? GetCurrentProgress() / craftProgressData.IntermediateProgressNeed : 1;

    [Unused]
    public int FullCraftTime => GetFullCraftTime();

    [Unused]
    public bool IsNeedShowStandardTimer => !IsChainCraft && IsCraftInProcess;

    [Unused]
    public bool IsNeedShowChainTimer => IsChainCraft && !IsInterrupted && IsCraftInProcess;

    public bool IsChainCraft => craftProgressData?.Type == CraftType.COMPLEX;

    /// <summary>Whether the chain has an intermediate stop, where the player can end or continue it.</summary>
    public bool IsCanBeInterrupted =>
        IsChainCraft && craftProgressData.TotalProgressNeed != craftProgressData.IntermediateProgressNeed;
    public bool IsInterrupted => GetInterruptedStatus();
    public int SecondsToInterrupt => IsCaftExist ? GetCurrentCraftTime(craftProgressData.IntermediateProgressNeed) : 0;
    public ItemBase IntermediateItem => GetIntermediateItem();

    /// <summary>Always false, because nothing sets a worker yet. So is <see cref="IsBusy"/>.</summary>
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

    /// <summary>The work per hour.</summary>
    public double Speed =>
        IsCaftExist ? CraftRules.LimitSpeed(craftItem.GetModifiedEfficiency(), craftProgressData.TotalProgressNeed) : 0;

    /// <summary>
    /// Crafts that end earlier come first, and empty slots last. The end time is the server's, and also sorts finished
    /// crafts.
    /// </summary>
    (bool IsEmpty, int SecondsLeft, DateTimeOffset End) SortKey =>
        IsCaftExist ? (false, ElapsedSeconds, GetCraftEndTime()) : (true, 0, default);

    /// <summary>Reads each sort key only once, because it could change with the time while sorting.</summary>
    public static List<CraftSlot> Sort(IEnumerable<CraftSlot> slots) => [.. slots.OrderBy(slot => slot.SortKey)];

    public int CompareTo(CraftSlot other) => other == null ? 1 : SortKey.CompareTo(other.SortKey);

    [Unused]
    public void SetWorker(WorkerUnit workerUnit) => WorkerUnit = workerUnit;

    /// <summary>Called once, when the slot is created for a craft.</summary>
    public void SetCraftData(CraftItem newCraftItem, CraftDto craftData)
    {
        craftItem = newCraftItem;
        craftProgressData = craftData;
        craftItem.SetSpeedUpFunction(GetSpeedUpCost);
    }

    public float GetCurrentProgress()
    {
        if (!IsCaftExist)
            return 0;
        var elapsed = TimeTools.Now - TimeTools.GetLocalTime(craftProgressData.ProgressTime);
        return CraftRules.GetProgress(craftProgressData, Speed, elapsed);
    }

    /// <summary>Returns the seconds that this amount of work takes in this slot.</summary>
    public float ProgressToSeconds(float remainingProgress) => CraftRules.GetSeconds(remainingProgress, Speed);

    /// <summary>Returns the seconds until the craft has reached this progress.</summary>
    public int GetCurrentCraftTime(float progressNeed) =>
        CraftRules.RoundUpSeconds(ProgressToSeconds(progressNeed - GetCurrentProgress()));

    public DateTimeOffset GetCraftEndTime() => TimeTools.GetLocalTime(craftProgressData.VisibleEndTime);

    /// <summary>Always 0, because the server does not send the start of a craft.</summary>
    [Unused]
    public int GetFullCraftTime() => 0;

    /// <summary>
    /// Returns the price for finishing the craft now, and updates <see cref="IsCanUpgradeForFree"/>.
    /// </summary>
    /// <param name="costValue">The price for one hour.</param>
    public long GetSpeedUpCost(long costValue)
    {
        bool isTutorialOver = requirementsController.IsRequirementsCompleted(playerLimits.SoftTutorFinishMission);
        int secondsLeft = ElapsedSeconds;
        long price = CraftRules.GetSpeedUpPrice(formulas, secondsLeft, costValue, isTutorialOver);
        IsCanUpgradeForFree.Value = price == 0;
        return price;
    }

    public bool GetInterruptedStatus() =>
        IsCanBeInterrupted && GetCurrentProgress() >= craftProgressData.IntermediateProgressNeed;

    public ItemBase GetIntermediateItem() =>
        _intermediateItem ??= craftProgressData?.IntermediateCraftReward is [var first, ..]
            ? itemFactory.GetItem(first)
            : null;

    [Unused]
    public ModifierTargetType GetTargetModifierType() =>
        craftItem?.GetTargetModifierType() ?? ModifierTargetType.craft_effectiveness;

    /// <summary>
    /// Returns the worker's value for this skill. If the worker does not have the skill, the value of the main skill.
    /// </summary>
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
