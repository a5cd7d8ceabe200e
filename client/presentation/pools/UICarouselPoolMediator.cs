namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// The handle by which a pool holds an element of a list, or a flying icon. Whoever takes it from the pool switches it
/// on.
/// </summary>
public sealed class UICarouselPoolMediator : PoolMediator
{
    TransformDataView _transformDataView;
    Vector2 _defaultSize;

    public RectTransform RectTransform => Object.Rect;
    public SubDataViewModel SubDataViewModel { get; private set; }

    /// <summary>The size that its template gave it.</summary>
    public Vector2 GetDefaultSize() => _defaultSize;

    protected override void Created() => _defaultSize = RectTransform.Size;

    public override void OnSpawned()
    {
        SubDataViewModel = Get<SubDataViewModel>();
        _transformDataView = Get<TransformDataView>();
    }

    public override void OnDespawned() => Object.SetActive(false);

    /// <summary>The window no longer finds the element under the names of what it showed.</summary>
    public void WithdrawNames() => _transformDataView.OrNull()?.UnregisterAllTransforms();

    public override void ReturnToPool()
    {
        WithdrawNames();
        base.ReturnToPool();
    }
}
