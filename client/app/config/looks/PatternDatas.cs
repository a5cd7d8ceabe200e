namespace Korvo.Settings.Content;

/// <summary>The patterns of a model part. They can be converted to a section of a model string.</summary>
public sealed class PatternDatas
{
    public const string Key = ";pattern:";

    public List<PatternData> Patterns = [];

    public PatternDatas(ShieldPatternConfig config) => Patterns = [new(config.LeftPattern), new(config.RightPattern)];

    /// <param name="text">The text after <see cref="Key"/>.</param>
    public PatternDatas(string text) =>
        Patterns = [
            .. text.Split('&', StringSplitOptions.RemoveEmptyEntries).Select(pattern => new PatternData(pattern)),
        ];

    public override string ToString() => Key + string.Join('&', Patterns);
}
