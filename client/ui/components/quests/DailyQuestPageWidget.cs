/*
 * Turns a DailyQuestsDto into a bar width, point labels and the look of each chest, and passes
 * taps on chests to the quest controller. SetOutput stores the record and UpdateState redraws from
 * it. OnChestClick reads the same stored record, so a tap is judged by the last data received. The
 * chest arrays run in parallel: an index means the same chest in each, except in the pictures,
 * which hold two entries per chest.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Shows the points of the daily quests as a bar. Along the bar are five chests, which the player taps to open.
/// </summary>
public sealed class DailyQuestPageWidget : AbstractDataView
{
    /// <summary>
    /// The part of the bar that belongs to each chest. It is the same for all, even if their distances in points
    /// differ.
    /// </summary>
    const float PartOfChest = 0.2f;

    [Authored("least")]
    float _progressMinSize;

    [Authored("most")]
    float _progressMaxSize;

    [Authored("bar")]
    RectTransform _progressTransform;

    [Authored("points")]
    UniversalTextComponent[] _pointsList = [];

    [Authored("closed")]
    SceneObject[] _closedChests = [];

    /// <summary>Two images for each chest: closed and opened.</summary>
    [Authored("pictures")]
    ImageComponent[] _pictures = [];

    [Authored("lights")]
    SceneObject[] _chestsHighlights = [];

    [Authored("opened")]
    SceneObject[] _openedChests = [];

    [Authored("bounces")]
    PlatformAuthWidget[] _closedChestsAnimations = [];

    [Authored("allDone")]
    SceneObject _allQuestsCompleteObject;

    [Authored("timer")]
    SceneObject _upperTimer;
    float chestScale = 0.8f;
    DailyQuestsDto _currentDto;
    QuestController _questController;

    [Inject]
    void Construct(QuestController questController) => _questController = questController;

    protected override void SetOutput(object obj)
    {
        if (obj is not DailyQuestsDto record)
            return;
        _currentDto = record;
        UpdateState();
    }

    public void OnChestClick(int chestIndex)
    {
        // A tap before the first data, with an index outside the list, or on a chest that is not
        // available is ignored. ElementAtOrDefault does not throw for a bad index.
        if (_currentDto?.Chests?.ElementAtOrDefault(chestIndex) is not { Status: DailyChestStatus.Available } chest)
            return;
        EngineConsole.Write($"QUEST_DEBUG: OnChestClick: {chestIndex}");
        _questController.TakeDailyChest(chest);
    }

    [Unused]
    public float GetMaxPoints(DailyQuestsDto dto) =>
        Math.Max(1, (dto.Chests ?? []).Select(chest => chest.RequiredPoints).DefaultIfEmpty(1).Max());

    void UpdateState()
    {
        var chests = _currentDto.Chests ?? [];
        float progress = GetProgress(chests, _currentDto.Points);
        // Progress 0 gives the least width and 1 the greatest, which five reached chests add up
        // to.
        float width = _progressMinSize + (_progressMaxSize - _progressMinSize) * progress;
        _progressTransform.SizeDelta = _progressTransform.SizeDelta with { X = width };

        // Zip stops at the shorter side, so surplus labels keep their old text.
        foreach (var (label, chest) in _pointsList.Zip(chests))
            label.SetText($"{chest.RequiredPoints}");
        // The length of the closed chests limits the loop, so the other arrays that ShowChest
        // indexes must be at least as long.
        foreach (var (index, chest) in chests.Take(_closedChests.Length).Index())
        {
            ShowChest(index, chest.Status);
            foreach (var picture in _pictures.Skip(2 * index).Take(2))
                picture.SetOutput("icon_" + chest.ChestId);
        }

        // If Quests is null, neither pattern matches and both objects are hidden.
        _allQuestsCompleteObject.SetActive(_currentDto.Quests is { Count: 0 });
        _upperTimer.SetActive(_currentDto.Quests is { Count: > 0 });
    }

    /// <summary>
    /// Adds a full part for each chest reached and a proportional share for the next one. The
    /// chests must be in ascending order of points. With chests at 20 and 50, 35 points give 0.2 +
    /// 0.2 * 15 / 30 = 0.3.
    /// </summary>
    static float GetProgress(List<PlayerDailyQuestChestView> chests, int points)
    {
        float progress = 0;
        int pointsOfLastChest = 0;
        foreach (var chest in chests)
        {
            int pointsSinceChest = points - pointsOfLastChest;
            int pointsToNextChest = chest.RequiredPoints - pointsOfLastChest;
            // The float factor comes first, which avoids an integer division. The divisor is above
            // 0 for points of 0 or more, because they have reached the previous chest but not this
            // one.
            if (points < chest.RequiredPoints)
                return progress + PartOfChest * pointsSinceChest / pointsToNextChest;

            progress += PartOfChest;
            pointsOfLastChest = chest.RequiredPoints;
        }
        return progress;
    }

    void ShowChest(int index, DailyChestStatus status)
    {
        bool isAvailable = status == DailyChestStatus.Available;
        _closedChests[index].SetActive(status != DailyChestStatus.Collected);
        _openedChests[index].SetActive(status == DailyChestStatus.Collected);

        // The last chest keeps its full size in every state; the others shrink unless they are
        // available.
        bool isLast = index == _closedChests.Length - 1;
        float scale = isAvailable || isLast ? 1 : chestScale;
        _openedChests[index].Transform.LocalScale = new(scale);
        _closedChests[index].Transform.LocalScale = new(scale);

        _closedChestsAnimations[index].Enabled = isAvailable;
        _chestsHighlights[index].SetActive(isAvailable);
    }
}
