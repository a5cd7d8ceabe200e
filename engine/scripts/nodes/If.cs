namespace Korvo.Engine;

/// <summary>Continues at True if a value is the expected one, as in "If VALUE 5". The default is true.</summary>
public sealed class If : ScriptNode
{
    ValueInput<object> Value;
    ValueInput<string> Is;

    protected override void Definition()
    {
        StepExit yes = StepExit("True");
        StepExit no = StepExit("False");
        // Compares texts, because the value can have any type and the script contains the expected one as text.
        StepEntry("enter", flow => ToText(flow.GetValue(Value)) == flow.GetValue(Is) ? yes : no);
        Value = ValueInput<object>(nameof(Value));
        Is = ValueInput(nameof(Is), bool.TrueString);
    }

    static string ToText(object value) => Convert.ToString(value, System.Globalization.CultureInfo.InvariantCulture);
}
