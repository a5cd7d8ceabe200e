namespace Korvo.UI;

using Korvo.Core;

/// <summary>Shows a change as tables write it, "+20%", with the sign for per cent where the language has it.</summary>
public sealed class ShareDataView : TextDataView
{
    protected override void SetOutput(object obj) =>
        base.SetOutput(
            obj is string change && change.EndsWith('%') ? change[0] + "format.percent".Translate(change[1..^1]) : obj
        );
}
