namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;

/// <summary>
/// A canvas that services can find in the container, through a <see cref="SpecialReactiveProperty{T}"/>.
/// </summary>
public abstract class InjectedCanvas<T> : InstantiationNotifier<T>
    where T : InjectedCanvas<T>
{
    [Unused]
    public RectTransform CanvasTransform => Object.Rect;
}
