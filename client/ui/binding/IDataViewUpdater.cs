namespace Korvo.UI;

/// <summary>
/// For tools that edit bindings: a component that updates when the context of its window has changed.
/// </summary>
public interface IDataViewUpdater
{
    [Unused]
    void UpdateContextField();
}
