namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;

// The background of the tree, which scrolls with it. The part behind the unlocked columns is brighter, and the school
// level that unlocks a column is written above it.
public sealed partial class TechnologyScreenView
{
    /// <summary>How far the background extends beyond the tree.</summary>
    const float OVERSIZE = 2000;

    [Authored("ground")]
    RectTransform _backgroundContent;

    [Authored("open")]
    RectTransform _leftBackgroundPart;

    [Authored("closed")]
    RectTransform _rightBackgroundPart;

    [Authored("levels")]
    AbstractPrefabSpawnerDataView _levelSpawner;

    [Authored("levelsRow")]
    LineGroup _levelsLayout;

    /// <summary>The right edge of each column; empty until the tree has loaded.</summary>
    List<float> _stepSizes = [];

    /// <summary>The middle of each column.</summary>
    List<float> _columnPositions = [];
    float _levelElementSize;
    bool _levelElementSizeMeasured;

    /// <summary>Ends the bright background at the last column that the school has unlocked.</summary>
    void ResizeBackground()
    {
        int schoolLevel = _playerHouses.GetHouseByType(HousesConst.SCHOOL_HOUSE)?.Level.Value ?? 0;
        int firstLockedColumn = _technologyStorage.GetColumnIndexByBuildingLevel(schoolLevel);
        float treeWidth = _treeView ? _treeView.GetContentSize().X : 0;
        bool isTreeLoaded = _stepSizes.Count > 0;
        if (firstLockedColumn == 0 || !isTreeLoaded)
        {
            // The template makes the closed part longer.
            Place(border: -OVERSIZE, openWidth: OVERSIZE, closedWidth: Object.Rect.Size.X + OVERSIZE);
        }
        else if (_technologyStorage.IsMaximumStepReached(firstLockedColumn))
        {
            float border = treeWidth + OVERSIZE;
            Place(border, openWidth: border + OVERSIZE, closedWidth: OVERSIZE);
        }
        else
        {
            float border = _stepSizes[firstLockedColumn - 1];
            Place(border, openWidth: border + OVERSIZE, closedWidth: treeWidth + OVERSIZE);
        }

        // The open part ends at the border, where the closed part begins.
        void Place(float border, float openWidth, float closedWidth)
        {
            PlacePart(_leftBackgroundPart, border, openWidth, top: 212, bottom: 0);
            PlacePart(_rightBackgroundPart, border, closedWidth, top: 94, bottom: 20);
        }
    }

    /// <param name="top">The free space above the part.</param>
    /// <param name="bottom">The free space below the part.</param>
    static void PlacePart(RectTransform part, float x, float width, float top, float bottom)
    {
        part.AnchoredPosition = new(x, (bottom - top) / 2);
        part.SizeDelta = new(width, -top - bottom);
    }

    void ScrollBackground() => _backgroundContent.AnchoredPosition = _scrollRect.Content.AnchoredPosition;

    void OnLevelElementAdded(int position, SceneObject element)
    {
        if (!_levelElementSizeMeasured)
        {
            _levelElementSize = UiLayout.GetWantedSize(element.Rect, axis: 0).Preferred;
            _levelElementSizeMeasured = true;
        }
        UpdateLevelSpacing();
    }

    /// <summary>Places the label of each school level above its column.</summary>
    void UpdateLevelSpacing()
    {
        if (_columnPositions.Count <= 2 || !_levelElementSizeMeasured)
            return;

        float columnDistance = _columnPositions[1] - _columnPositions[0];
        _levelsLayout.Spacing = new(columnDistance - _levelElementSize, 0);
    }
}
