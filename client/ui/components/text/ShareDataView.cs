namespace Korvo.UI;

using Korvo.Core;

/// <summary>Shows a percentage from the tables, such as "+20%", in the format of the player's language.</summary>
public sealed class ShareDataView : TextDataView
{
    protected override void SetOutput(object obj) =>
        base.SetOutput(
            obj is string change && change.EndsWith('%') ? change[0] + "format.percent".Translate(change[1..^1]) : obj
        );
}
