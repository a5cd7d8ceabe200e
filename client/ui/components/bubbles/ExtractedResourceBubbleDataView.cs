namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>
/// The bubble over a building whose resources can be collected. It is red while the player has no room for them, and
/// glows when the building's own store is full. Its pointer, and that of the request bubble beside it, keep pointing at
/// the building.
/// </summary>
public sealed class ExtractedResourceBubbleDataView : ElementDataView
{
    const float Dimmed = 0.65f;

    /// <summary>The pointers are drawn with the tip at the bottom.</summary>
    const float TipAngle = 90;

    [Authored("main")]
    SceneObject _mainObject;

    [Authored("border")]
    SceneObject _borderObject;

    [Authored("highlight")]
    SceneObject _borderHighlightObject;

    [Authored("red")]
    SceneObject _redBackground;

    [Authored("icon")]
    Image _resourceIcon;

    [Authored("pointer")]
    RectTransform _resourcePointer;

    [Authored("pointsAt")]
    RectTransform _targetForPointers;

    [Authored("request")]
    ItemRequestWidget _itemRequestWidget;

    [Authored("requestPointer")]
    RectTransform _itemRequestPointerMain;

    [Authored("collector")]
    ResourceCollector _collector;

    CityHouse _targetHouse;

    protected override void Created()
    {
        _mainObject.SetActive(false);
        base.Created();
    }

    protected override void SetOutput(object obj) => _targetHouse = obj as CityHouse;

    protected override void Frame()
    {
        // The request bubble turns and grows around the tip of its pointer.
        if (_itemRequestWidget.IsActiveAndEnabled)
        {
            bool hasTurned = _itemRequestPointerMain.PointAt(_targetForPointers, TipAngle);
            if (hasTurned)
                _itemRequestWidget.UpdatePivot();
        }

        var resource = _targetHouse?.ExtractedResourceForHouseWidget;
        bool isShown = resource != null && resource.IsBubbleShowed();
        _mainObject.SetActive(isShown);
        if (!isShown)
            return;

        bool hasRoom = resource.IsCanCollectResources.Value;
        _resourcePointer.PointAt(_targetForPointers, TipAngle);
        _resourceIcon.Color = new(1, 1, 1, hasRoom ? 1 : Dimmed);
        _borderObject.SetActive(hasRoom);
        _redBackground.SetActive(!hasRoom);
        _borderHighlightObject.SetActive(resource.CompletePercentReactive.Value == 1);
    }

    public void CollectResources() => _collector.Collect(_targetHouse);
}
