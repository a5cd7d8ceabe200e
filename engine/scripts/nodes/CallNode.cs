namespace Korvo.Engine;

using System.Reflection;

/// <summary>Calls a method on the result of a named step, as in "@NAME.Method(VALUES)".</summary>
sealed class CallNode(ValueOutput target, MethodInfo method) : ScriptNode
{
    protected override void Definition()
    {
        var exit = ControlOutput("exit");
        ControlInput(
            "enter",
            flow =>
            {
                // The named step may not have a result yet.
                if (target.Read(flow) is { } result)
                    method.Invoke(result, [.. Inputs.Select(input => input.GetValue(flow))]);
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
