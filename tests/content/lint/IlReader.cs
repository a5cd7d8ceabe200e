/*
 * Decodes the IL of a method and yields each instruction that names a method, field or type,
 * together with the member it names. GetMethods supplies the method bodies of an assembly, and
 * GetUsedMembers walks one body byte by byte, using Codes to learn how long each operand is.
 * Callers choose the uses they care about by opcode, as RequiredFields does for stores and calls.
 */
namespace Korvo.Tests.Content;

using System.Reflection;
using System.Reflection.Emit;

/// <summary>Finds the members that the compiled code of a method uses.</summary>
static class IlReader
{
    public const BindingFlags DeclaredMembers =
        BindingFlags.Instance
        | BindingFlags.Static
        | BindingFlags.Public
        | BindingFlags.NonPublic
        | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Casting to short in the lookup below matches these keys: a two-byte opcode such as 0xFE01
    /// becomes -511 on both sides.
    /// </summary>
    static readonly Dictionary<short, OpCode> Codes = typeof(OpCodes)
        .GetFields()
        .Select(f => (OpCode)f.GetValue(null))
        .ToDictionary(code => code.Value);

    /// <summary>
    /// Filtering on MethodBase keeps constructors, static initializers and property accessors along
    /// with ordinary methods.
    /// </summary>
    public static IEnumerable<MethodBase> GetMethods(Assembly assembly) =>
        assembly.GetTypes().SelectMany(type => type.GetMembers(DeclaredMembers).OfType<MethodBase>());

    public static IEnumerable<(OpCode Code, MemberInfo Member)> GetUsedMembers(MethodBase method)
    {
        byte[] body = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        for (int at = 0; at < body.Length; )
        {
            int value = body[at++];
            if (value == OpCodes.Prefix1.Value)
                value = value << 8 | body[at++];
            var code = Codes[(short)value];
            // Only these operands are tokens that ResolveMember can turn into a member. String and
            // signature tokens are also four bytes long, but they name no member and are just
            // skipped.
            if (
                code.OperandType
                is OperandType.InlineMethod
                    or OperandType.InlineField
                    or OperandType.InlineType
                    or OperandType.InlineTok
            )
                yield return (
                    code,
                    method.Module.ResolveMember(
                        BitConverter.ToInt32(body, at),
                        method.DeclaringType.GetGenericArguments(),
                        method.IsGenericMethod ? method.GetGenericArguments() : null
                    )
                );
            // Runs after the token is read, because until then the position must stay at the start
            // of the operand.
            at += code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(body, at),
                _ => 4,
            };
        }
    }
}
