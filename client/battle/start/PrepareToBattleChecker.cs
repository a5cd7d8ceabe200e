namespace Korvo.Battle;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Quests;
using Korvo.Settings.Content;

/// <summary>
/// Looks, before a mission is asked for, whether enough heroes are fit for it, and says what is missing.
/// </summary>
public sealed class PrepareToBattleChecker(
    UnitStorage unitStorage,
    ArtifactsStorage artifactsStorage,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    QuestData questData
)
{
    const int DEFAULT_CHECK_HEROES_COUNT = 4;

    /// <summary>What the player knows and fights with all the same. He hears of it again after the next start.</summary>
    readonly HashSet<(CheckType, string Hero)> _accepted = [];

    public CheckData LastCheckData { get; private set; } = new();

    /// <summary>How many heroes must be ready.</summary>
    public int CurrentCheckHeroes => Math.Min(unitStorage.JoinedUnitsCount, DEFAULT_CHECK_HEROES_COUNT);

    public void Check(IMission mission)
    {
        var campaignMission = mission as BaseMission;
        var squad = unitStorage.StrongestUnits.Take(campaignMission?.DeckSizeUnit ?? int.MaxValue).ToList();
        LastCheckData =
            CheckTutorial(campaignMission)
            ?? CheckHeroes(CheckType.SlotsCheck, squad, HasEmptySlot)
            ?? CheckHeroes(CheckType.ClassClothesCheck, squad, WearsUnsuitableArmour)
            ?? CheckPower(squad, campaignMission?.MinTutorialPower ?? 0)
            ?? new() { Result = true };
    }

    public void AcceptLast() =>
        _accepted.UnionWith(LastCheckData.FailedHeroesId.Select(hero => (LastCheckData.FailedCheck, hero)));

    CheckData CheckTutorial(BaseMission mission) =>
        mission != null
        && clientConfigs.Value.TutorialPlayerNotReadyOverrideConfig.TryGetConfig(mission.MissionId, out var lesson)
        && !questData.CheckQuestsComplete(lesson.RequiredQuests)
            ? new() { FailedCheck = CheckType.SpecialForTutor, CustomMessageKey = lesson.MessageKey }
            : null;

    /// <param name="squad">Those who are likely to go. What the others lack does not matter.</param>
    CheckData CheckHeroes(CheckType type, List<PlayerUnit> squad, Predicate<PlayerUnit> fails)
    {
        string[] failed = [.. squad.FindAll(fails).Select(hero => hero.Id)];
        return
            unitStorage.JoinedUnits.Count(hero => !fails(hero)) >= CurrentCheckHeroes
            || Array.TrueForAll(failed, hero => _accepted.Contains((type, hero)))
            ? null
            : new() { FailedCheck = type, FailedHeroesId = failed };
    }

    static bool HasEmptySlot(PlayerUnit hero) =>
        hero.ArtifactSlots.Values.Any(slot => slot.IsAvailable && slot.Artifact == null);

    bool WearsUnsuitableArmour(PlayerUnit hero) => Clashes(hero, ArtifactSlot.BODY) || Clashes(hero, ArtifactSlot.HEAD);

    bool Clashes(PlayerUnit hero, ArtifactSlot slot) =>
        hero.ItemBySlot(slot) is { } worn
        && !artifactsStorage.IsItemRecommendedWithWeapon(hero.WeaponType, worn.ArtifactType);

    static CheckData CheckPower(List<PlayerUnit> squad, int least) =>
        squad.Sum(hero => hero.Rating) >= least ? null : new() { FailedCheck = CheckType.PowerCheck };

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
        public string[] FailedHeroesId = [];
        public string CustomMessageKey;
    }
}
