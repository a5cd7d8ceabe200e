namespace Korvo.Engine;

using System.Reflection;

/// <summary>Calls a method on the result of a named step, as in "@NAME.Method(VALUES)".</summary>
sealed class CallNode(ValueOutput stepResult, MethodInfo method) : ScriptNode
{
    protected override void Definition()
    {
        var exit = StepExit("exit");
        StepEntry(
            "enter",
            flow =>
            {
                // Does nothing if the named step has no result, for example because it has not run.
                if (stepResult.Read(flow) is { } owner)
                    method.Invoke(owner, [.. Inputs.Select(input => input.GetValue(flow))]);
                return exit;
            }
        );
        foreach (var parameter in method.GetParameters())
        {
            object defaultValue = parameter.HasDefaultValue ? parameter.DefaultValue : null;
            Inputs.Add(new(parameter.Name, parameter.ParameterType, defaultValue));
        }
    }
}
