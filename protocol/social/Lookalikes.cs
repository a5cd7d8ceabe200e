namespace Korvo.Protocol;

using System.Text;

/// <summary>Finds names that look the same, for example because one of them contains Cyrillic letters.</summary>
public static class Lookalikes
{
    /// <summary>
    /// Letters, each with the Latin letter that it looks like. These are the letters that Unicode calls confusable and
    /// that common fonts contain. A letter and its capital can look like different Latin letters.
    /// </summary>
    static readonly (string Foreign, string Latin)[] Table =
    [
        // Cyrillic
        ("АВЕЅІЈКМНОРСТУҮХҺӀԀԌԚԜЬѴ", "ABESlJKMHoPCTYYXhldGQWbV"),
        ("авеєѕіјкмнорстуүхһӏԁԍԛԝьѵгѡ", "abeesijkmhopctyyxhldgqwbvrw"),
        // Greek
        ("ΑΒΕΖΗΙΚΜΝΟΡΤΥΧϹ", "ABEZHlKMNoPTYXC"),
        ("αβεζηικμνορτυχϲσωγ", "abeznikmvoptuxcowy"),
        // Armenian
        ("ՕՍՏհոսցօզ", "oUShnugoq"),
        // Latin: small capitals, and rare letters
        ("ᴀʙᴄᴅᴇɢʜɪᴊᴋʟᴍɴᴏᴘʀꜱᴛᴜᴠᴡʏᴢ", "abcdeghijklmnoprstuvwyz"),
        ("ɑɡıɩʂɗƅ", "agiisdb"),
        // Latin: characters that look like a vertical line, or like an o
        ("I1|", "lll"),
        ("O0", "oo"),
    ];

    static readonly Dictionary<char, char> Latin = Table
        .SelectMany(row => row.Foreign.Zip(row.Latin))
        .ToDictionary(pair => pair.First, pair => pair.Second);

    /// <summary>Whether two names look the same. Case does not matter.</summary>
    public static bool AreConfusable(string one, string other) =>
        GetSkeletons(one).Intersect(GetSkeletons(other)).Any();

    /// <summary>
    /// Whether a name can be mistaken for another one at a quick look, as Ella for Elia. Too strict for the names of
    /// two players. Only meant for names that no player may imitate.
    /// </summary>
    public static bool IsConfusableAtGlance(string name, string other) => GetGlanceKey(name) == GetGlanceKey(other);

    static string GetGlanceKey(string name) => GetSkeletons(name)[1].Replace('i', 'l');

    /// <summary>
    /// Returns the name with each letter replaced by the Latin letter that it looks like: as written, in lower case,
    /// and in upper case. A single form for all cases would be too strict: a capital I looks like a small L, so Ila
    /// would match Lia.
    /// </summary>
    static string[] GetSkeletons(string name)
    {
        string plain = ChatText.RemoveInvisible(name).Normalize(NormalizationForm.FormKD);
        return [GetSkeleton(plain), GetSkeleton(plain.ToLowerInvariant()), GetSkeleton(plain.ToUpperInvariant())];
    }

    static string GetSkeleton(string name) =>
        string.Concat(name.Select(letter => Latin.GetValueOrDefault(letter, letter)));
}
