namespace Korvo.Settings.Content;

using System.Reflection;

/// <summary>An entry of a configuration. Only content tools use the two methods.</summary>
public abstract class ConfigEntry : ISearchable, IShowable
{
    /// <summary>The texts that identify the entry, starting with its id.</summary>
    [Unused]
    public virtual string[] ReturnStringArray() =>
        [.. Members.Where(x => x.FieldType == typeof(string)).Select(x => (string)x.GetValue(this))];

    [Unused]
    public virtual string[] ReturnPropertyNames() => [.. Members.Select(x => x.Name)];

    IEnumerable<FieldInfo> Members => GetType().GetFields(BindingFlags.Instance | BindingFlags.Public);
}

/// <summary>An object that can be found by its texts.</summary>
public interface ISearchable
{
    [Unused]
    string[] ReturnStringArray();
}

/// <summary>An object whose members can be listed.</summary>
public interface IShowable
{
    [Unused]
    string[] ReturnPropertyNames();
}
