namespace Korvo.ContentBuilder.Sounds;

/// <summary>The instruments that recipes can name.</summary>
static class Instruments
{
    static readonly Dictionary<string, Instrument> All = new()
    {
        ["harp"] = new Struck(2.6, 0.5, 0.05, (1, 1), (2, 0.5), (3, 0.22), (4, 0.16), (5, 0.07), (6, 0.05), (7, 0.02)),
        ["lute"] = new Struck(
            1.5,
            0.35,
            0.12,
            (1, 1),
            (2, 0.7),
            (3, 0.5),
            (4, 0.2),
            (5, 0.25),
            (6, 0.1),
            (7, 0.08),
            (8, 0.04)
        ),
        ["bell"] = new Struck(2.2, 0.4, 0.02, (1, 1), (2.01, 0.25), (3.02, 0.3), (5.4, 0.08)),
        ["wood"] = new Struck(0.35, 0.6, 0.25, (1, 1), (3.9, 0.3), (9.2, 0.1)),
        ["metal"] = new Struck(
            0.9,
            0.12,
            0.6,
            (1, 1),
            (1.48, 0.7),
            (2.13, 0.8),
            (2.71, 0.5),
            (3.62, 0.4),
            (4.91, 0.3),
            (6.3, 0.2)
        ),
        ["drum"] = new Struck(0.35, 0.7, 0.4, (1, 1), (1.59, 0.5), (2.14, 0.35), (2.65, 0.2)),

        ["flute"] = new Held(0.06, 0.16, 0.005, 5.1, 1, 1, 0.28, 0.1, 0.03),
        ["horn"] = new Held(0.07, 0.2, 0.003, 4.6, 2, 1, 0.75, 0.5, 0.3, 0.18, 0.1, 0.05),
        ["strings"] = new Held(0.5, 0.9, 0.003, 4.9, 3, 1, 0.5, 0.33, 0.2, 0.14, 0.09, 0.05, 0.03),
        ["bow"] = new Held(0.03, 0.09, 0.002, 5.3, 2, 1, 0.6, 0.4, 0.3, 0.2, 0.14, 0.1, 0.06),
        ["bass"] = new Held(0.02, 0.2, 0, 0, 1, 1, 0.35, 0.12, 0.04),
        ["bird"] = new Held(0.02, 0.05, 0.06, 13, 1, 1, 0.08),

        ["wind"] = new Rushing(2, 2, 0.9, Gusts: 0.8),
        ["fire"] = new Rushing(0.5, 0.5, 0.5, Grains: 22),
        ["whoosh"] = new Rushing(0.09, 0.14, 0.6),
        ["brush"] = new Rushing(0.004, 0.06, 0.9, Longest: 0.03),
        ["scrape"] = new Rushing(0.12, 0.12, 0.5, Grains: 900),
    };

    public static Instrument Find(string name) =>
        All.TryGetValue(name, out var found)
            ? found
            : throw new FormatException($"there is no instrument \"{name}\", only {string.Join(", ", All.Keys)}");
}
