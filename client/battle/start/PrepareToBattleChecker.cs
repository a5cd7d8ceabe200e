/*
 * Runs a chain of checks on the joined heroes and keeps the outcome in LastCheckData for callers
 * to read after Check. Each check returns null when it passes, so the first one that fails ends
 * the chain and only its problem is reported.
 */
namespace Korvo.Battle;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Quests;
using Korvo.Settings.Content;

/// <summary>
/// Checks whether enough heroes are ready for a mission before it is requested, and reports what is missing.
/// </summary>
public sealed class PrepareToBattleChecker(
    UnitStorage unitStorage,
    ArtifactsStorage artifactsStorage,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    QuestData questData
)
{
    const int DEFAULT_CHECK_HEROES_COUNT = 4;

    /// <summary>
    /// Until the first Check, Result is false although FailedCheck is None.
    /// </summary>
    public CheckData LastCheckData { get; private set; } = new();

    /// <summary>How many heroes must be ready.</summary>
    public int CurrentCheckHeroes => Math.Min(unitStorage.JoinedUnitsCount, DEFAULT_CHECK_HEROES_COUNT);

    /// <summary>
    /// A mission that is no BaseMission skips the tutorial check and needs a power of 0.
    /// </summary>
    public void Check(IMission mission) =>
        LastCheckData =
            CheckTutorial(mission as BaseMission)
            ?? CheckHeroes(CheckType.SlotsCheck, HasEmptySlot)
            ?? CheckHeroes(CheckType.ClassClothesCheck, WearsUnsuitableArmour)
            ?? CheckPower((mission as BaseMission)?.MinTutorialPower ?? 0)
            ?? new() { Result = true };

    CheckData CheckTutorial(BaseMission mission) =>
        mission != null
        && clientConfigs.Value.TutorialPlayerNotReadyOverrideConfig.TryGetConfig(mission.MissionId, out var lesson)
        && !questData.CheckQuestsComplete(lesson.RequiredQuests)
            ? new() { FailedCheck = CheckType.SpecialForTutor, CustomMessageKey = lesson.MessageKey }
            : null;

    /// <summary>
    /// Counts the heroes that do not fail. Of 6 joined heroes 4 are needed, so 2 may fail but not
    /// 3; of 3 joined, none may fail.
    /// </summary>
    CheckData CheckHeroes(CheckType type, Func<PlayerUnit, bool> fails)
    {
        string[] failed = [.. unitStorage.JoinedUnits.Where(fails).Select(hero => hero.Id)];
        return unitStorage.JoinedUnitsCount - failed.Length >= CurrentCheckHeroes
            ? null
            : new() { FailedCheck = type, FailedHeroesId = failed };
    }

    /// <summary>
    /// Slots that are not available do not count as empty.
    /// </summary>
    static bool HasEmptySlot(PlayerUnit hero) =>
        hero.ArtifactSlots.Values.Any(slot => slot.IsAvailable && slot.Artifact == null);

    bool WearsUnsuitableArmour(PlayerUnit hero) =>
        IsUnsuitable(hero, ArtifactSlot.BODY) || IsUnsuitable(hero, ArtifactSlot.HEAD);

    /// <summary>
    /// An empty slot is not unsuitable.
    /// </summary>
    bool IsUnsuitable(PlayerUnit hero, ArtifactSlot slot) =>
        hero.ItemBySlot(slot) is { } worn
        && !artifactsStorage.IsItemRecommendedWithWeapon(hero.WeaponType, worn.ArtifactType);

    /// <summary>
    /// Only the strongest heroes count, as many as must be ready: with sums of 50, 40, 30, 20 and
    /// 10, the power is 140.
    /// </summary>
    CheckData CheckPower(int minPower) =>
        unitStorage.JoinedUnits.Select(SumItemLevels).OrderDescending().Take(CurrentCheckHeroes).Sum() >= minPower
            ? null
            : new() { FailedCheck = CheckType.PowerCheck };

    /// <summary>The sum of the item levels of a hero's gear. A two-handed weapon counts once.</summary>
    static int SumItemLevels(PlayerUnit hero) =>
        hero
            .ArtifactSlots.Values.Where(slot => !(slot.Slot == ArtifactSlot.OFF_HAND && slot.IsSecondHand))
            .Sum(slot => slot.Artifact?.ItemLevel ?? 0);

    public enum CheckType
    {
        None = 0,
        SlotsCheck = 1,
        ClassClothesCheck = 2,
        PowerCheck = 3,
        SpecialForTutor = 4,
    }

    public sealed class CheckData
    {
        public bool Result;
        public CheckType FailedCheck;
        /// <summary>
        /// Filled only by the checks that judge heroes one by one; otherwise empty, not null.
        /// </summary>
        public string[] FailedHeroesId = [];
        public string CustomMessageKey;
    }
}
