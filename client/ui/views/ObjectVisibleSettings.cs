namespace Korvo.UI;

using System.ComponentModel;
using System.Text.RegularExpressions;
using Korvo.Engine;

/// <summary>
/// A rule: which values to compare, and what to do with the result. Templates write "IsOpen" or "!IsOpen" for a
/// boolean, "Count > 5" or "State = done" for a constant, "Id = @Picked.Id" for another value, and "Mail = null" or
/// "Mail != null" for a value that may be missing.
/// </summary>
[TypeConverter(typeof(Text))]
public sealed partial class ObjectVisibleSettings
{
    public enum ActionType
    {
        ChangeVisibility = 0,
        CallAction = 1,
        ChangeButtonInteractable = 2,
    }

    public enum CompareType
    {
        ByValue = 0,
        ByDataNameFromModel = 1,
    }

    /// <summary>If true, each comparison is logged.</summary>
    public bool Debug;
    public ActionType TypeAction;
    public SceneObject Object;
    public ActionList PositiveAction;
    public ActionList NegativeAction;

    [Authored("data")]
    public DataObject DataObject;
    public CompareType DataCompareType;

    [Authored("is")]
    public ComparisonExpression ExpressionType;
    public DataObject CompareDataObject;
    public string Value;

    [GeneratedRegex(@"^@?(?<not>!?)(?<name>[^\s=<>!]+)(?:\s*(?<sign>=|!=|<=|>=|<|>)\s*(?<value>.*))?$")]
    private static partial Regex ShortForm { get; }

    internal static ObjectVisibleSettings Parse(string text)
    {
        var parts = ShortForm.Match(text);
        if (!parts.Success)
            throw new FormatException(
                $"\"{text}\" is not a rule. Examples: \"@IsOpen\", \"@!IsOpen\", \"@Count > 5\", \"@Mail != null\"."
            );

        bool isNegated = parts.Groups["not"].Length > 0;
        string sign = parts.Groups["sign"].Value;
        string value = parts.Groups["value"].Value;
        return new()
        {
            DataObject = new() { Data = parts.Groups["name"].Value },
            DataCompareType = value.StartsWith('@') ? CompareType.ByDataNameFromModel : CompareType.ByValue,
            CompareDataObject = new() { Data = value.TrimStart('@') },
            Value = sign == "" ? bool.TrueString : value,
            ExpressionType = sign switch
            {
                "<" => ComparisonExpression.LessThan,
                "<=" => ComparisonExpression.LessThanOrEqual,
                ">" => ComparisonExpression.MoreThan,
                ">=" => ComparisonExpression.MoreThanOrEqual,
                "=" when value == "null" => ComparisonExpression.IsNull,
                "!=" when value == "null" => ComparisonExpression.NotNull,
                "!=" => ComparisonExpression.NotEqual,
                _ => isNegated ? ComparisonExpression.NotEqual : ComparisonExpression.Equal,
            },
        };
    }

    sealed class Text() : TextConverter<ObjectVisibleSettings>(Parse);
}
