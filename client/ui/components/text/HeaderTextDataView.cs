/*
 * Hands the data to HeaderTextComponent as a string, or DataName for null.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shows a heading from the data.</summary>
public sealed class HeaderTextDataView : AbstractDataView
{
    [Authored("writes")]
    HeaderTextComponent _textComponent;

    /// <summary>
    /// An empty string leaves the previous heading in place.
    /// </summary>
    protected override void SetOutput(object obj) =>
        _textComponent.SetText(obj == null ? DataName : GetStringFromData(obj));
}
