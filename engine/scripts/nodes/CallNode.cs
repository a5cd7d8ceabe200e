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
                if (target.Read(flow) is { } found)
                    method.Invoke(found, [.. Inputs.Select(input => input.GetValue(flow))]);
                return exit;
            }
        );
        foreach (var parameter in method.GetParameters())
            Inputs.Add(
                new(parameter.Name, parameter.ParameterType, parameter.HasDefaultValue ? parameter.DefaultValue : null)
            );
    }
}
