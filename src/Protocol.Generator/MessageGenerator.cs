using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Hubbub.Protocol.Generator;

/// <summary>
/// Completes every class marked <c>[Message]</c> with the storage of its fields, a writer and a reader, and lists all of them in
/// the registry <c>KnownTypes</c>.
/// </summary>
[Generator]
public sealed class MessageGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // What leaves this step compares by value, so that an edit elsewhere generates nothing anew.
        var messages = context.SyntaxProvider.ForAttributeWithMetadataName(
            "network.MessageAttribute",
            static (node, _) => node is ClassDeclarationSyntax,
            static (found, _) => MessageSource.From(new((INamedTypeSymbol)found.TargetSymbol, found.SemanticModel.Compilation))
        );

        context.RegisterSourceOutput(messages, static (output, message) => output.AddSource(message.Name + ".g.cs", message.Code));
        context.RegisterSourceOutput(messages.Collect(), static (output, all) =>
            output.AddSource("KnownTypes.g.cs", new RegistryWriter(all).Write())
        );
    }
}
