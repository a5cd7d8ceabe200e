namespace Korvo.Net;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Keeps the sign-in service's last answer on the device, so that the next start can do without it.</summary>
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
