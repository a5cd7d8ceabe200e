namespace Korvo.Settings.Content;

/// <summary>The patterns of one part of a character model, and the text in which the model carries them.</summary>
public sealed class PatternDatas
{
    public const string Key = ";pattern:";

    public List<PatternData> Patterns = [];

    public PatternDatas(ShieldPatternConfig config) => Patterns = [new(config.LeftPattern), new(config.RightPattern)];

    /// <param name="text">What follows the key.</param>
    public PatternDatas(string text) =>
        Patterns = [
            .. text.Split('&', StringSplitOptions.RemoveEmptyEntries).Select(pattern => new PatternData(pattern)),
        ];

    public override string ToString() => Key + string.Join('&', Patterns);
}
