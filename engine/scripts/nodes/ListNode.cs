namespace Korvo.Engine;

/// <summary>A list in a script, such as "[A B]". A new one is created each time it is read.</summary>
sealed class ListNode(Type type) : ScriptNode
{
    protected override void Definition() =>
        Outputs.Add(
            new()
            {
                Key = "List",
                Type = type,
                Read = flow => ValueParser.CreateList(type, [.. Inputs.Select(input => input.GetValue(flow))]),
            }
        );

    public ValueInput AddItem()
    {
        var item = new ValueInput("Item", ValueParser.FindItemType(type), value: null);
        Inputs.Add(item);
        return item;
    }
}
