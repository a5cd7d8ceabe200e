namespace Korvo.UI;

using System.ComponentModel;
using Korvo.Engine;

/// <summary>The name of a data context, as a template sets it.</summary>
[TypeConverter(typeof(Text))]
public sealed class ContextObject
{
    public string Context = "";

    public override string ToString() => Context;

    sealed class Text() : TextConverter<ContextObject>(text => new() { Context = text });
}
