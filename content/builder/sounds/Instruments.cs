/*
 * Keeps one ready-made instrument for each name that a sound recipe can use, and hands it out
 * through Get. The table is built once, when the class is first used, so all layers and takes that
 * name an instrument share the same object. A LayerRenderer lets this object add its tones to a
 * buffer, then applies the resonator, if there is one, to the whole buffer. It then scales the
 * result by its measured loudness, so the numbers here shape the character of a sound and hardly
 * its final level.
 */
namespace Korvo.ContentBuilder.Sounds;

/// <summary>The instruments that sound recipes can use, by name.</summary>
static class Instruments
{
    /// <summary>
    /// The resonators must stay above the table: static fields are initialized from top to bottom,
    /// so the table would otherwise store null, and the renderer would skip the resonance without
    /// an error. Harp and lute share this one.
    /// </summary>
    static readonly Resonator Box = new(0.7, (110, 3, 0.5), (210, 4, 0.6), (420, 4, 0.4), (1150, 3, 0.35));
    /// <summary>
    /// Shared by "fiddle" and "strings", so a change here is heard in both.
    /// </summary>
    static readonly Resonator Fiddle = new(
        0.45,
        (285, 6, 0.8),
        (460, 6, 0.9),
        (700, 5, 0.5),
        (1150, 4, 0.6),
        (2500, 2, 0.6),
        (3600, 3, 0.3)
    );
    /// <summary>
    /// Also serves the plucked "bass" and the short "bow", not just "cello".
    /// </summary>
    static readonly Resonator Cello = new(
        0.5,
        (110, 5, 0.7),
        (190, 5, 0.8),
        (420, 4, 0.6),
        (900, 3, 0.5),
        (2000, 2, 0.6)
    );
    /// <summary>
    /// Used by "horn"; the instrument named "bell" has no resonator.
    /// </summary>
    static readonly Resonator Bell = new(0.8, (520, 1, 0.5), (1300, 1.5, 0.2));
    /// <summary>
    /// Used by "choir" alone, so it can be tuned without changing another instrument.
    /// </summary>
    static readonly Resonator Throat = new(0.12, (430, 5, 1), (800, 6, 0.7), (2600, 8, 0.3), (3300, 8, 0.15));

    /// <summary>
    /// Names are case-sensitive, and a name entered twice silently keeps its later instrument. For
    /// noise, the numbers work out like this: "wind" with a gust depth of 0.8 swings between 0.2
    /// and 1 times its volume, and a "brush" note of 0.5 seconds is cut to 0.03, plus 0.06 of
    /// release, so it sounds for 0.09 seconds.
    /// </summary>
    static readonly Dictionary<string, Instrument> All = new()
    {
        // ---- plucked strings ----
        ["harp"] = new PluckedString(2.4, 0.16, 0.36, 0.0009) { Resonator = Box },
        ["lute"] = new PluckedString(1.6, 0.13, 0.2, 0.0009) { Resonator = Box },
        ["bass"] = new PluckedString(0.9, 0.2, 0.24, 0.0012) { Resonator = Cello },

        // ---- struck instruments ----
        ["bell"] = new StruckBar(2.0, 0.5, 0.02, (1, 1), (2.01, 0.25), (3.02, 0.3), (5.4, 0.1)),
        ["chime"] = new StruckBar(2.6, 0.25, 0.02, (0.5, 0.5), (1, 1), (1.2, 0.5), (1.5, 0.3), (2, 0.6), (2.74, 0.3)),
        ["wood"] = new StruckBar(0.3, 0.5, 0.5, (1, 1), (2.76, 0.5), (5.4, 0.25), (8.9, 0.1)),
        ["marimba"] = new StruckBar(0.9, 0.8, 0.12, (1, 1), (3.93, 0.35), (9.2, 0.1)),
        ["metal"] = new StruckBar(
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
        ["anvil"] = new StruckBar(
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
        ["drum"] = new Drum(0.5, 0.18, 0.5, 900, 0.012),
        ["kettle"] = new Drum(1.3, 0.04, 0.35, 600, 0.02),
        ["tabor"] = new Drum(0.22, 0.12, 0.9, 1900, 0.03),

        // ---- wind instruments, bowed strings and voices ----
        ["flute"] = new SustainedInstrument(
            0.045,
            0.06,
            0.16,
            0.006,
            1,
            [1, 0.22, 0.08, 0.03],
            [1, 0.5, 0.28, 0.12, 0.07, 0.04]
        ),
        ["whistle"] = new SustainedInstrument(
            0.025,
            0.04,
            0.2,
            0.004,
            1,
            [1, 0.1, 0.06, 0.02],
            [1, 0.3, 0.18, 0.08, 0.04]
        ),
        ["reed"] = new SustainedInstrument(
            0.03,
            0.05,
            0.08,
            0.004,
            1,
            [1, 0.35, 0.5, 0.2, 0.14, 0.07, 0.04],
            [1, 0.7, 0.85, 0.55, 0.4, 0.28, 0.2, 0.14, 0.1, 0.07]
        ),
        ["horn"] = new SustainedInstrument(
            0.05,
            0.09,
            0.06,
            0.002,
            2,
            [1, 0.45, 0.2, 0.08, 0.03],
            [1, 0.95, 0.7, 0.45, 0.3, 0.2, 0.14, 0.1, 0.07]
        )
        {
            Resonator = Bell,
        },
        ["fiddle"] = new SustainedInstrument(
            0.035,
            0.07,
            0.16,
            0.006,
            1,
            SustainedInstrument.CreateHarmonics(9),
            SustainedInstrument.CreateHarmonics(6.5)
        )
        {
            Resonator = Fiddle,
        },
        ["cello"] = new SustainedInstrument(
            0.05,
            0.1,
            0.12,
            0.005,
            1,
            SustainedInstrument.CreateHarmonics(8),
            SustainedInstrument.CreateHarmonics(5.5)
        )
        {
            Resonator = Cello,
        },
        ["strings"] = new SustainedInstrument(
            0.16,
            0.3,
            0.1,
            0.004,
            3,
            SustainedInstrument.CreateHarmonics(10, 16),
            SustainedInstrument.CreateHarmonics(7.5, 16)
        )
        {
            Resonator = Fiddle,
        },
        ["bow"] = new SustainedInstrument(
            0.018,
            0.04,
            0.25,
            0,
            2,
            SustainedInstrument.CreateHarmonics(7),
            SustainedInstrument.CreateHarmonics(4.5)
        )
        {
            Resonator = Cello,
        },
        ["choir"] = new SustainedInstrument(
            0.2,
            0.35,
            0.12,
            0.006,
            3,
            SustainedInstrument.CreateHarmonics(8, 20),
            SustainedInstrument.CreateHarmonics(5, 20)
        )
        {
            Resonator = Throat,
        },
        ["bird"] = new SustainedInstrument(0.012, 0.03, 0.05, 0.03, 1, [1, 0.08], [1, 0.15]),

        // ---- noise ----
        ["wind"] = new NoiseInstrument(2, 2, 0.9, GustDepth: 0.8),
        ["fire"] = new NoiseInstrument(0.5, 0.5, 0.5, GrainsPerSecond: 22),
        ["whoosh"] = new NoiseInstrument(0.09, 0.14, 0.6),
        ["brush"] = new NoiseInstrument(0.004, 0.06, 0.9, MaxSeconds: 0.03),
        ["scrape"] = new NoiseInstrument(0.12, 0.12, 0.5, GrainsPerSecond: 900),
        ["steam"] = new NoiseInstrument(0.03, 0.5, 1.6),
    };

    /// <summary>
    /// An unknown name, including an empty one, ends in a FormatException that lists all valid
    /// names, so a new table entry appears in the message by itself. The caller gets the shared
    /// instance, not a copy; a null name fails in the dictionary lookup with an
    /// ArgumentNullException instead.
    /// </summary>
    public static Instrument Get(string name) =>
        All.TryGetValue(name, out var found)
            ? found
            : throw new FormatException($"there is no instrument \"{name}\"; use one of {string.Join(", ", All.Keys)}");
}
