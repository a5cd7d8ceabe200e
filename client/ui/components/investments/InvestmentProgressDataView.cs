namespace Korvo.UI;

using System.Globalization;
using System.Numerics;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.Social;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Shows how much of an investment's level is paid: a bar with a point at its end, and marks at the borders between the
/// other stages.
/// </summary>
public sealed class InvestmentProgressDataView : AbstractDataView
{
    static readonly Vector2 Middle = new(0, 0.5f);

    [Authored("paid")]
    ContentReference _activePointSample;

    [Authored("unpaid")]
    ContentReference _nonActivePointSample;

    [Authored("bar")]
    Image _fillerImage;

    [Authored("point")]
    RectTransform _currentProgressPoint;

    [Authored("paidMarks")]
    RectTransform _activePointsParent;

    [Authored("unpaidMarks")]
    RectTransform _nonActivePointsParent;

    [Authored("level")]
    UniversalTextComponent _currentLevelText;

    [Authored("next")]
    UniversalTextComponent _nextLevelText;

    readonly List<StageMark> _activePoints = [];
    readonly List<StageMark> _nonActivePoints = [];

    protected override void SetOutput(object obj)
    {
        if (obj is not InvestmentEntity investment)
            return;

        _fillerImage.FillAmount = investment.Progress;
        Place(_currentProgressPoint, investment.Progress);
        foreach (var mark in _activePoints.Concat(_nonActivePoints))
            mark.Hide();
        if (investment.GetConfigLevel() is not { } level)
            return;

        int paidStages = investment.CurrentStage;
        for (int stage = 1; stage < level.StagesCost.Count; stage++)
        {
            if (stage == paidStages)
                continue; // The point at the end of the bar is already there.

            int paidIndex = stage - 1;
            int unpaidIndex = stage - paidStages - 1;
            var mark =
                stage < paidStages
                    ? GetOrCreateMark(_activePoints, paidIndex, _activePointSample, _activePointsParent)
                    : GetOrCreateMark(_nonActivePoints, unpaidIndex, _nonActivePointSample, _nonActivePointsParent);
            mark.Show((float)level.GetPaidAmount(stage) / level.LevelCost);
        }

        int nextLevel = level.Level;
        _currentLevelText.SetText((nextLevel - 1).ToString(CultureInfo.InvariantCulture));
        _nextLevelText.SetText(nextLevel.ToString(CultureInfo.InvariantCulture));
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        foreach (var mark in _activePoints.Concat(_nonActivePoints))
            mark.Release();
    }

    static StageMark GetOrCreateMark(List<StageMark> marks, int index, ContentReference sample, RectTransform parent)
    {
        // The marks are requested in order.
        if (index == marks.Count)
            marks.Add(new(sample, parent));
        return marks[index];
    }

    static void Place(RectTransform target, float share)
    {
        target.AnchorMin = Middle with { X = share };
        target.AnchorMax = Middle with { X = share };
        target.AnchoredPosition = Vector2.Zero;
    }

    /// <summary>A mark on the bar. It loads asynchronously, and then moves to the position that was set last.</summary>
    sealed class StageMark
    {
        readonly ResourceTask<SceneObject> _task;

        /// <summary>The position, as a fraction of the bar; null while the mark is hidden.</summary>
        float? _share;

        public StageMark(ContentReference sample, RectTransform parent)
        {
            _task = ResourceManager.Instance.Instantiate(sample, new(parent));
            _task.OnLoadComplete += _ => Update();
        }

        public void Show(float share)
        {
            _share = share;
            Update();
        }

        public void Hide()
        {
            _share = null;
            Update();
        }

        void Update()
        {
            if (_task.Handle.Result.OrNull() is not { } mark)
                return;
            mark.SetActive(_share != null);
            if (_share != null)
                Place(mark.Rect, _share.Value);
        }

        public void Release() => _task.Release();
    }
}
