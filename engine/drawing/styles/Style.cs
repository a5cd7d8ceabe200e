namespace Korvo.Engine;

using System.ComponentModel;

/// <summary>
/// The appearance of boxes and texts in each state. A style can be based on another one and replace its colours.
/// </summary>
[TypeConverter(typeof(Converter))]
public sealed class Style
{
    sealed class Converter()
        : TextConverter<Style>(name =>
            UiTheme.Styles.Find(name) ?? throw new FormatException($"There is no style \"{name}\".")
        );

    /// <summary>The number of combinations of the flags in <see cref="StyleState"/>.</summary>
    internal const int StateCount = 16;

    readonly StyleSheet _sheet;
    readonly StyleLine _declaration;
    readonly ComputedStyle[] _computedStyles = new ComputedStyle[StateCount];

    public string Name { get; }
    internal string BaseName { get; set; }
    internal Dictionary<string, string> Colors { get; } = [];
    internal List<StyleLine> Lines { get; } = [];

    internal Style(StyleSheet sheet, string name, StyleLine declaration)
    {
        _sheet = sheet;
        Name = name;
        _declaration = declaration;
    }

    internal ComputedStyle GetComputedStyle(StyleState state) => _computedStyles[(int)state] ??= ComputeStyle(state);

    ComputedStyle ComputeStyle(StyleState state)
    {
        var chain = new List<Style>(); // From the base style to this one.
        for (var style = this; style != null; style = style.FindBase())
        {
            if (chain.Contains(style))
            {
                _sheet.AddError(_declaration, $"the style \"{Name}\" is based on itself");
                break;
            }
            chain.Insert(0, style);
        }

        // A line such as ":disabled set ink #888" replaces a colour in a state. It takes precedence over the colours of a
        // derived style, so that every disabled button is grey.
        var colors = new Dictionary<string, string>();
        foreach (var style in chain)
        foreach (var (name, value) in style.Colors)
            colors[name] = value;
        foreach (var style in chain)
        foreach (var line in style.Lines)
            if (AppliesInState(line, state, out var words) && words is ["set", _, _])
                colors[words[1]] = words[2];

        var builder = new ComputedStyleBuilder(_sheet, colors);
        foreach (var style in chain)
        foreach (var line in style.Lines)
            if (AppliesInState(line, state, out var words) && words is not ["set", _, _])
                builder.ApplyLine(line, words);
        return builder.Result;
    }

    Style FindBase()
    {
        if (BaseName == null)
            return null;

        var style = _sheet.Find(BaseName);
        if (style == null)
            _sheet.AddError(_declaration, $"there is no style \"{BaseName}\"");
        return style;
    }

    /// <summary>
    /// A line can start with the states that it applies to, such as ":hover" or ":!pressed:!disabled". Returns the words
    /// after them. The style sheet reports each unknown state only once.
    /// </summary>
    bool AppliesInState(StyleLine line, StyleState state, out Span<string> words)
    {
        bool hasStates = line.Words[0].StartsWith(':');
        words = line.Words.AsSpan(hasStates ? 1 : 0);
        bool applies = words.Length > 0;
        if (!hasStates)
            return applies;

        foreach (string name in line.Words[0][1..].Split(':'))
        {
            bool isNegated = name.StartsWith('!');
            bool isState = Enum.TryParse(name.TrimStart('!'), ignoreCase: true, out StyleState wanted);
            if (isState && wanted != StyleState.Normal)
                applies &= state.HasFlag(wanted) != isNegated;
            else
                _sheet.AddError(
                    line,
                    $"\"{name}\" is not a state; use hover, pressed, disabled or chosen, with ! for not"
                );
        }
        return applies;
    }

    public override string ToString() => Name;
}
