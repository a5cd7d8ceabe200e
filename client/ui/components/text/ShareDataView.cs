namespace Korvo.UI;

using Korvo.Core;

/// <summary>Shows a percentage from the tables, such as "+20%", in the format of the player's language.</summary>
public sealed class ShareDataView : TextDataView
{
    protected override void SetOutput(object obj)
    {
        if (obj is string change && change.EndsWith('%'))
        {
            char sign = change[0];
            string number = change[1..^1];
            obj = sign + "format.percent".Translate(number);
        }
        base.SetOutput(obj);
    }
}
