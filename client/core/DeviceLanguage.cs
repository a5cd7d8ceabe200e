namespace Korvo.Core;

/// <summary>The languages that the game can be set to.</summary>
public enum DeviceLanguage
{
    Czech,
    English,
    French,
    German,
    Italian,
    Korean,
    Polish,
    Portuguese,
    Russian,
    Spanish,
    Turkish,
    Ukrainian,
}
