namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Settings;

/// <summary>Writes the links to the privacy policy and the terms of use, in the player's language.</summary>
static class LegalLinks
{
    public static void ShowLinks(GameConfig config, Label policy, Label terms)
    {
        policy.Text = CreateLink(config.LegalPolicyUrl, "page_privacy.title");
        terms.Text = CreateLink(config.LegalTermUrl, "page_terms.title");
    }

    static string CreateLink(string address, string key) => $"<b><u><link={address}>{key.Translate()}</link></u></b>";
}
