namespace Korvo.UI;

using Korvo.Core;

/// <summary>Determines whether the interface of a scene is visible. It is hidden during camera sequences.</summary>
public interface IUIVisibleChangerController
{
    SpecialReactiveProperty<bool> IsVisible { get; }
}
