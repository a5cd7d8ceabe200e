namespace Korvo.UI;

/// <summary>Opens over its window, such as a tooltip. The back button closes it before it asks any window.</summary>
public interface IClosedByBack
{
    /// <returns>False if there was nothing to close.</returns>
    bool CloseByBack();
}
