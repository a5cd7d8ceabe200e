namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Reads the style of a graphic from the data. "@Rarity slot-{0}", for example, selects the frame for an item's rarity.
/// </summary>
[Binds(typeof(StyledGraphic), nameof(StyledGraphic.Style))]
public sealed class StyleDataView : AbstractDataView
{
    string _pattern = "{0}";

    protected override void SetBinding(string dataName, string option)
    {
        base.SetBinding(dataName, option);
        if (option != "")
            _pattern = option;
    }

    protected override void SetOutput(object obj)
    {
        if (obj != null)
            GetComponent<StyledGraphic>().Style = UiTheme.FindStyle(
                string.Format(_pattern, GetStringFromData(obj)).ToLowerInvariant()
            );
    }
}
