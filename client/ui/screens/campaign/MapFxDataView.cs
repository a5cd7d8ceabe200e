/*
 * Passes the data it receives to a prefab loader for the effects container, and clears that loader
 * on destruction.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Shows the weather effects of a campaign over its map.</summary>
public sealed class MapFxDataView : AbstractDataView
{
    [Authored("into")]
    RectTransform _fxContent;
    BaseUIPrefabLoadLogic _loader;

    protected override void Created()
    {
        // Created before the base call, because SetOutput uses the loader without a null check.
        _loader = new(_fxContent, onLoadComplete: null, isNeedResetRotation: false);
        base.Created();
    }

    protected override void Destroyed()
    {
        _loader?.Clear();
        base.Destroyed();
    }

    protected override void SetOutput(object obj) => _loader.Set(obj);
}
