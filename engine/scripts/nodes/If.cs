namespace Korvo.Engine;

/// <summary>
/// Goes on at True if a value is the one that is written, "If VALUE 5", or without one, if it is true.
/// </summary>
public sealed class If : ScriptNode
{
    ValueInput<object> Value;
    ValueInput<string> Is;

    protected override void Definition()
    {
        ControlOutput yes = ControlOutput("True");
        ControlOutput no = ControlOutput("False");
        ControlInput("enter", flow => Text(flow.GetValue(Value)) == flow.GetValue(Is) ? yes : no);
        Value = ValueInput<object>(nameof(Value));
        Is = ValueInput(nameof(Is), bool.TrueString);
    }

    static string Text(object value) => Convert.ToString(value, System.Globalization.CultureInfo.InvariantCulture);
}
