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
        ("АВЕЅІЈКМНОРСТУҮХҺӀԀԌԚԜЬѴ", "abesijkmhopctyyxhldgqwbv"),
        ("авеєѕіјкмнорстуүхһӏԁԍԛԝьѵгѡ", "abeesijkmhopctyyxhldgqwbvrw"),
        // Greek
        ("ΑΒΕΖΗΙΚΜΝΟΡΤΥΧϹ", "abezhikmnoptyxc"),
        ("αβεζηικμνορτυχϲσωγ", "abeznikmvoptuxcowy"),
        // Armenian
        ("ՕՍՏհոսցօզ", "oushnugoq"),
        // Latin: small capitals, and letters of few languages
        ("ᴀʙᴄᴅᴇɢʜɪᴊᴋʟᴍɴᴏᴘʀꜱᴛᴜᴠᴡʏᴢ", "abcdeghijklmnoprstuvwyz"),
        ("ɑɡıɩʂɗƅ", "agiisdb"),
    ];

    static readonly Dictionary<char, char> Latin = Table
        .SelectMany(row => row.Foreign.Zip(row.Latin))
        .ToDictionary(pair => pair.First, pair => pair.Second);

    /// <summary>The same for all names that look alike. It is no name itself.</summary>
    public static string Likeness(string name)
    {
        var likeness = new StringBuilder();
        foreach (char letter in ChatText.Visible(name).Normalize(NormalizationForm.FormKD))
            likeness.Append(
                char.ToLowerInvariant(Latin.GetValueOrDefault(letter, letter)) switch
                {
                    // A capital I is a small one by now.
                    'i' or '1' or '|' => 'l',
                    '0' => 'o',
                    var other => other,
                }
            );
        return likeness.ToString();
    }
}
