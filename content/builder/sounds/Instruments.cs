namespace Korvo.ContentBuilder.Sounds;

/// <summary>The instruments that sound recipes can use, by name.</summary>
static class Instruments
{
    static readonly Body Box = new(0.7, (110, 3, 0.5), (210, 4, 0.6), (420, 4, 0.4), (1150, 3, 0.35));
    static readonly Body Fiddle = new(
        0.45,
        (285, 6, 0.8),
        (460, 6, 0.9),
        (700, 5, 0.5),
        (1150, 4, 0.6),
        (2500, 2, 0.6),
        (3600, 3, 0.3)
    );
    static readonly Body Cello = new(0.5, (110, 5, 0.7), (190, 5, 0.8), (420, 4, 0.6), (900, 3, 0.5), (2000, 2, 0.6));
    static readonly Body Bell = new(0.8, (520, 1, 0.5), (1300, 1.5, 0.2));
    static readonly Body Throat = new(0.12, (430, 5, 1), (800, 6, 0.7), (2600, 8, 0.3), (3300, 8, 0.15));

    static readonly Dictionary<string, Instrument> All = new()
    {
        // ---- plucked strings ----
        ["harp"] = new Plucked(2.4, 0.16, 0.36, 0.0009) { Body = Box },
        ["lute"] = new Plucked(1.6, 0.13, 0.2, 0.0009) { Body = Box },
        ["bass"] = new Plucked(0.9, 0.2, 0.24, 0.0012) { Body = Cello },

        // ---- struck instruments ----
        ["bell"] = new Struck(2.0, 0.5, 0.02, (1, 1), (2.01, 0.25), (3.02, 0.3), (5.4, 0.1)),
        ["chime"] = new Struck(2.6, 0.25, 0.02, (0.5, 0.5), (1, 1), (1.2, 0.5), (1.5, 0.3), (2, 0.6), (2.74, 0.3)),
        ["wood"] = new Struck(0.3, 0.5, 0.5, (1, 1), (2.76, 0.5), (5.4, 0.25), (8.9, 0.1)),
        ["marimba"] = new Struck(0.9, 0.8, 0.12, (1, 1), (3.93, 0.35), (9.2, 0.1)),
        ["metal"] = new Struck(
            1.1,
            0.1,
            0.7,
            (1, 1),
            (1.48, 0.7),
            (2.13, 0.8),
            (2.71, 0.5),
            (3.62, 0.4),
            (4.91, 0.3),
            (6.3, 0.2)
        ),
        ["anvil"] = new Struck(
            1.6,
            0.12,
            0.9,
            (0.36, 0.35),
            (1, 1),
            (1.33, 0.35),
            (2.03, 0.6),
            (2.89, 0.45),
            (3.75, 0.3),
            (5.12, 0.22)
        ),
        ["drum"] = new Skin(0.5, 0.18, 0.5, 900, 0.012),
        ["kettle"] = new Skin(1.3, 0.04, 0.35, 600, 0.02),
        ["tabor"] = new Skin(0.22, 0.12, 0.9, 1900, 0.03),

        // ---- wind instruments, bowed strings and voices ----
        ["flute"] = new Held(0.045, 0.06, 0.16, 0.006, 1, [1, 0.22, 0.08, 0.03], [1, 0.5, 0.28, 0.12, 0.07, 0.04]),
        ["whistle"] = new Held(0.025, 0.04, 0.2, 0.004, 1, [1, 0.1, 0.06, 0.02], [1, 0.3, 0.18, 0.08, 0.04]),
        ["reed"] = new Held(
            0.03,
            0.05,
            0.08,
            0.004,
            1,
            [1, 0.35, 0.5, 0.2, 0.14, 0.07, 0.04],
            [1, 0.7, 0.85, 0.55, 0.4, 0.28, 0.2, 0.14, 0.1, 0.07]
        ),
        ["horn"] = new Held(
            0.05,
            0.09,
            0.06,
            0.002,
            2,
            [1, 0.45, 0.2, 0.08, 0.03],
            [1, 0.95, 0.7, 0.45, 0.3, 0.2, 0.14, 0.1, 0.07]
        )
        {
            Body = Bell,
        },
        ["fiddle"] = new Held(0.035, 0.07, 0.16, 0.006, 1, Held.Rich(9), Held.Rich(6.5)) { Body = Fiddle },
        ["cello"] = new Held(0.05, 0.1, 0.12, 0.005, 1, Held.Rich(8), Held.Rich(5.5)) { Body = Cello },
        ["strings"] = new Held(0.16, 0.3, 0.1, 0.004, 3, Held.Rich(10, 16), Held.Rich(7.5, 16)) { Body = Fiddle },
        ["bow"] = new Held(0.018, 0.04, 0.25, 0, 2, Held.Rich(7), Held.Rich(4.5)) { Body = Cello },
        ["choir"] = new Held(0.2, 0.35, 0.12, 0.006, 3, Held.Rich(8, 20), Held.Rich(5, 20)) { Body = Throat },
        ["bird"] = new Held(0.012, 0.03, 0.05, 0.03, 1, [1, 0.08], [1, 0.15]),

        // ---- noise ----
        ["wind"] = new Rushing(2, 2, 0.9, Gusts: 0.8),
        ["fire"] = new Rushing(0.5, 0.5, 0.5, Grains: 22),
        ["whoosh"] = new Rushing(0.09, 0.14, 0.6),
        ["brush"] = new Rushing(0.004, 0.06, 0.9, Longest: 0.03),
        ["scrape"] = new Rushing(0.12, 0.12, 0.5, Grains: 900),
        ["steam"] = new Rushing(0.03, 0.5, 1.6),
    };

    public static Instrument Find(string name) =>
        All.TryGetValue(name, out var found)
            ? found
            : throw new FormatException($"there is no instrument \"{name}\", only {string.Join(", ", All.Keys)}");
}
