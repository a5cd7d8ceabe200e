namespace Korvo.UI;

using System.Globalization;
using Korvo.Engine;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shows how many characters a text field contains, and how many it can contain.</summary>
static class TextLengthCounter
{
    /// <param name="from">The counter is hidden while there are fewer characters than this.</param>
    public static void ShowLength(this TextField field, UniversalTextComponent counter, int from = 0)
    {
        field.Changed += Show;
        Show(field.Text);

        void Show(string text)
        {
            int length = new StringInfo(text).LengthInTextElements;
            counter.SetText(length < from ? "" : $"{length}/{field.Limit}");
        }
    }
}
