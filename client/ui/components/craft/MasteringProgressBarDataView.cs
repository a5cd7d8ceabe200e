namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Shows how far the player has mastered a recipe: a bar with a point for each level, and the crafts that each level
/// takes.
/// </summary>
public sealed class MasteringProgressBarDataView : AbstractDataView
{
    const int Stages = 5;

    [Authored("points")]
    Transform _activePointsRoot;

    [Authored("counts")]
    Transform _pointsTextsRoot;

    [Authored("start")]
    SceneObject _startBarElement;

    [Authored("done")]
    UniversalTextComponent _currentUpgradeProgressText;

    [Authored("bar")]
    RectTransform _bar;

    /// <summary>The background of the bar. It ends at the recipe's last level.</summary>
    [Authored("track")]
    RectTransform _track;

    [Authored("length")]
    float _barMaxLength;

    [Authored("markerOffset")]
    float _pastPointOffset;

    /// <summary>Marks the end of the bar.</summary>
    [Authored("marker")]
    RectTransform _pastPoint;
    List<SceneObject> _activePoints;
    List<UniversalTextComponent> _pointsTextsWithOutZero;

    protected override void Created()
    {
        _activePoints = [.. _activePointsRoot.Children.ToArray().Select(point => point.Object)];
        _pointsTextsWithOutZero =
        [
            .. _pointsTextsRoot.Object.GetComponentsInChildren<UniversalTextComponent>().Skip(1),
        ];
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        if (obj is not RecipeUpgradesData data)
            return;
        SetData(data);
        UpdateCurrentProgressText(data);
    }

    public void SetData(RecipeUpgradesData data)
    {
        int completed = data.CompletedUpgradesCount;
        bool wasEverCrafted = data.CurrentProgress > 0;
        _startBarElement.SetActive(wasEverCrafted);
        _bar.Object.SetActive(wasEverCrafted);

        // The first point is the start of the bar. Each of the others stands for a level.
        foreach (var (index, point) in _activePoints.Index())
            point.SetActive(index == 0 ? wasEverCrafted : index <= completed);

        float stageLength = _barMaxLength / Stages;
        float width = stageLength * (completed + Math.Clamp(data.CurrentCompletePercent, 0, 1));
        _bar.SizeDelta = _bar.SizeDelta with { X = width };
        _track.SizeDelta = _track.SizeDelta with { X = stageLength * data.Upgrades.Count };
        _pastPoint.AnchoredPosition = _pastPoint.AnchoredPosition with { X = width + _pastPointOffset };

        foreach (var (index, label) in _pointsTextsWithOutZero.Index())
            label.SetText($"{data.Upgrades.ElementAtOrDefault(index)?.MaxProgress}");
    }

    public void UpdateCurrentProgressText(RecipeUpgradesData data) =>
        _currentUpgradeProgressText.SetText($"{data.CompletedUpgradesCount}");
}
