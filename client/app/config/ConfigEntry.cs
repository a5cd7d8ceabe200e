namespace Korvo.Settings.Content;

using System.Reflection;

/// <summary>A row of a table. The content tools list rows by these texts and members; the game never asks.</summary>
public abstract class ConfigEntry : ISearchable, IShowable
{
    /// <summary>The texts that identify the row, its id first.</summary>
    [Unused]
    public virtual string[] ReturnStringArray() =>
        [.. Members.Where(x => x.FieldType == typeof(string)).Select(x => (string)x.GetValue(this))];

    [Unused]
    public virtual string[] ReturnPropertyNames() => [.. Members.Select(x => x.Name)];

    IEnumerable<FieldInfo> Members => GetType().GetFields(BindingFlags.Instance | BindingFlags.Public);
}

/// <summary>Something that can be found by its texts.</summary>
public interface ISearchable
{
    [Unused]
    string[] ReturnStringArray();
}

/// <summary>Something whose members can be listed.</summary>
public interface IShowable
{
    [Unused]
    string[] ReturnPropertyNames();
}
