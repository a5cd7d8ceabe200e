namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>The handle of a pooled list element or flying icon. It must be activated after leaving the pool.</summary>
public sealed class UICarouselPoolMediator : PoolMediator
{
    TransformDataView _transformDataView;
    Vector2 _defaultSize;

    public RectTransform RectTransform => Object.Rect;
    public SubDataViewModel SubDataViewModel { get; private set; }

    /// <summary>Returns the size from the template.</summary>
    public Vector2 GetDefaultSize() => _defaultSize;

    protected override void Created() => _defaultSize = RectTransform.Size;

    public override void OnSpawned()
    {
        SubDataViewModel = GetComponent<SubDataViewModel>();
        _transformDataView = GetComponent<TransformDataView>();
    }

    public override void OnDespawned() => Object.SetActive(false);

    /// <summary>Unregisters the names under which other code could find the element.</summary>
    public void UnregisterNames() => _transformDataView.OrNull()?.UnregisterAllTransforms();

    public override void ReturnToPool()
    {
        UnregisterNames();
        base.ReturnToPool();
    }
}
