namespace Korvo.UI;

/// <summary>For tools that edit bindings: told when the context of a window has changed.</summary>
public interface IDataViewUpdater
{
    [Unused]
    void UpdateContextField();
}
