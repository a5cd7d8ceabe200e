namespace Korvo.UI;

/// <summary>Something that opens over its window, such as a tooltip. The back button closes it first.</summary>
public interface IClosedByBack
{
    /// <returns>False if there was nothing to close.</returns>
    bool CloseByBack();
}
