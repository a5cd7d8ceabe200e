namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Settings;

/// <summary>Writes the two links at the foot of a menu, in the player's language.</summary>
static class LegalLinks
{
    public static void Write(GameConfig config, Label policy, Label terms)
    {
        policy.Text = Link(config.LegalPolicyUrl, "page_privacy.title");
        terms.Text = Link(config.LegalTermUrl, "page_terms.title");
    }

    static string Link(string address, string key) => $"<b><u><link={address}>{key.Translate()}</link></u></b>";
}
