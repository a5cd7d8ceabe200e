namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;

/// <summary>A canvas that services find through its holder in the container.</summary>
public abstract class InjectedCanvas<T> : InstantiationNotifier<T>
    where T : InjectedCanvas<T>
{
    [Unused]
    public RectTransform CanvasTransform => Object.Rect;
}
