namespace Korvo.UI;

using System.Globalization;
using System.Reflection;
using Newtonsoft.Json;

public enum CompareValueType
{
    Float = 0,
    Int = 1,
    String = 2,
    Enum = 3,
    Bool = 4,
}

public enum CompareType
{
    Less = 0,
    Equal = 1,
    NotEqual = 2,
    Greater = 3,
}

/// <summary>
/// A condition of a template variant. It compares a member of the object with a constant. MemberNames is the path to
/// the member.
/// </summary>
public sealed class CompareData
{
    public string CompareValue;
    public CompareValueType ValueType;
    public CompareType CompareCondition;
    public List<string> MemberNames = [];

    [JsonIgnore]
    public List<MemberInfo> MembersInfo = [];

    /// <summary>Finds the members of the path in advance, from the declared type of each step.</summary>
    internal void ResolveMembers(Type type)
    {
        MembersInfo = [];
        foreach (string name in MemberNames)
        {
            var member = Array.Find(type.GetMember(name), m => m is FieldInfo or PropertyInfo);
            if (member == null)
                return; // The rule is wrong. The tests of the content report it.
            MembersInfo.Add(member);
            type = member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;
        }
    }

    /// <summary>
    /// Checks the condition for an object. If the member is null, no condition is met, not even NotEqual.
    /// </summary>
    /// <exception cref="Exception">The rule does not fit the type of the member.</exception>
    internal bool IsMet(object target)
    {
        object value = target;
        foreach (var member in MembersInfo)
        {
            value = member is FieldInfo field ? field.GetValue(value) : ((PropertyInfo)member).GetValue(value);
            if (value == null)
                return false;
        }

        return ValueType switch
        {
            CompareValueType.Float => Compare((float)value, float.Parse(CompareValue, CultureInfo.InvariantCulture)),
            CompareValueType.Int => Compare(
                Convert.ToInt64(value),
                long.Parse(CompareValue, CultureInfo.InvariantCulture)
            ),
            CompareValueType.Enum => Compare(Convert.ToInt32(value), EnumConstant()),
            CompareValueType.String => CheckEquality((string)value == CompareValue),
            _ => CheckEquality((bool)value == bool.Parse(CompareValue)),
        };
    }

    bool Compare<T>(T value, T constant)
        where T : IComparable<T> =>
        CompareCondition switch
        {
            CompareType.Less => value.CompareTo(constant) < 0,
            CompareType.Greater => value.CompareTo(constant) > 0,
            _ => CheckEquality(value.CompareTo(constant) == 0),
        };

    // Strings and booleans have no order, so they are never less or greater.
    bool CheckEquality(bool equal) =>
        CompareCondition switch
        {
            CompareType.Equal => equal,
            CompareType.NotEqual => !equal,
            _ => false,
        };

    int EnumConstant()
    {
        int dot = CompareValue.LastIndexOf('.');
        return Convert.ToInt32(
            Enum.Parse(ModelTypes.Find(CompareValue[..dot]), CompareValue[(dot + 1)..], ignoreCase: true)
        );
    }
}
