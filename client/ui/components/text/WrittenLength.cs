namespace Korvo.UI;

using System.Globalization;
using Korvo.Engine;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Tells who writes how much of a field is full, so that its end does not take him by surprise.</summary>
static class WrittenLength
{
    /// <param name="from">While less is written, the end is too far away to be spoken of.</param>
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
