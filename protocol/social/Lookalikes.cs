namespace Korvo.Protocol;

using System.Text;

/// <summary>Tells names that people cannot tell apart, whatever letters they are written in.</summary>
public static class Lookalikes
{
    /// <summary>
    /// Letters, and the Latin one that each looks like: of those that Unicode calls confusable, the ones that common
    /// fonts have. A capital and its small letter can look like different ones.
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
        // Latin: small capitals, and letters of few languages
        ("ᴀʙᴄᴅᴇɢʜɪᴊᴋʟᴍɴᴏᴘʀꜱᴛᴜᴠᴡʏᴢ", "abcdeghijklmnoprstuvwyz"),
        ("ɑɡıɩʂɗƅ", "agiisdb"),
        // Latin: a capital I, and what else is one upright line; a nought
        ("I1|", "lll"),
        ("O0", "oo"),
    ];

    static readonly Dictionary<char, char> Latin = Table
        .SelectMany(row => row.Foreign.Zip(row.Latin))
        .ToDictionary(pair => pair.First, pair => pair.Second);

    /// <summary>
    /// Whether people could take one name for the other. To them a name in capitals is the same name.
    /// </summary>
    public static bool AreAlike(string one, string other) => Looks(one).Intersect(Looks(other)).Any();

    /// <summary>
    /// Whether a name passes for another one with those who only glance at it. Too many honest names would do that, such
    /// as Ella for Elia, but nobody may have one that passes for ours.
    /// </summary>
    public static bool PassesFor(string name, string other) => Glance(name) == Glance(other);

    static string Glance(string name) => Looks(name)[1].Replace('i', 'l');

    /// <summary>
    /// A name as it is written, in small letters and in capitals. They stay apart: a capital I looks like a small L, but
    /// Ila does not look like Lia.
    /// </summary>
    static string[] Looks(string name)
    {
        string plain = ChatText.Visible(name).Normalize(NormalizationForm.FormKD);
        return [Look(plain), Look(plain.ToLowerInvariant()), Look(plain.ToUpperInvariant())];
    }

    static string Look(string name) => string.Concat(name.Select(letter => Latin.GetValueOrDefault(letter, letter)));
}
