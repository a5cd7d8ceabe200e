namespace Korvo.UI;

using Korvo.Core;

/// <summary>Says whether the interface of a scene is to be seen; it is not while the camera tells a story.</summary>
public interface IUIVisibleChangerController
{
    SpecialReactiveProperty<bool> IsVisible { get; }
}
