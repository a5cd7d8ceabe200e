namespace Korvo.Net;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Stores the last token on the device, so that the next start does not need to request one.</summary>
public static class TokenHelper
{
    public static void SetToken(string json)
    {
        Prefs.Set(PlayerPrefsConst.AUTH_TOKEN_JSON_NAME, json);
        Prefs.Flush();
    }

    public static string GetToken() => Prefs.GetString(PlayerPrefsConst.AUTH_TOKEN_JSON_NAME);

    public static void DeleteToken()
    {
        Prefs.Delete(PlayerPrefsConst.AUTH_TOKEN_JSON_NAME);
        Prefs.Flush();
    }
}
