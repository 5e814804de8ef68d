/*
 * Searches C# syntax trees and view markup for texts, working by names alone, without any type
 * information. InCode builds an instance whose constructor indexes calls, members and assignments;
 * Follow then takes an expression and either reports it as a text or asks SourcesOf where its
 * value comes from and follows those in turn. SourcesOf turns to LocalSourcesOf for variables and
 * parameters, and to MembersMeantBy for members. The instance remembers what it has followed, so
 * it serves one search. InViews and Sentences are static and need no index.
 */
using System.Net;
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Game.Tests;

/// <summary>
/// Finds the English texts that can reach the word list. From each call of <c>Words.of</c> it walks back through choices,
/// variables, members, parameters and events to the literals, so a new way of saying something needs no entry here.
/// </summary>
sealed partial class SpokenTexts
{
    /// <summary>
    /// Keyed by the bare name that is called, whatever stands before the dot, so users of the
    /// lookup still check which member is meant.
    /// </summary>
    readonly ILookup<string, InvocationExpressionSyntax> _calls;
    readonly ILookup<string, SyntaxNode> _members;
    /// <summary>
    /// Kept for the += among them, which tell ArgumentsOf the events that a method is hooked to.
    /// </summary>
    readonly List<AssignmentExpressionSyntax> _assignments;
    /// <summary>
    /// Nodes are compared by reference. This ends cycles and reports a literal once though several
    /// ways lead to it; the same text written in two places still counts twice.
    /// </summary>
    readonly HashSet<SyntaxNode> _followed = [];

    SpokenTexts(IEnumerable<(string File, string Source)> sources)
    {
        var nodes = sources.Select(code => CSharpSyntaxTree.ParseText(code.Source, path: code.File))
            .SelectMany(tree => tree.GetRoot().DescendantNodes())
            .ToList();
        _calls = nodes.OfType<InvocationExpressionSyntax>().ToLookup(call => NameOf(call.Expression));
        _members = nodes.Where(IsMember).ToLookup(NameOf);
        _assignments = [.. nodes.OfType<AssignmentExpressionSyntax>()];
    }

    /// <summary>
    /// Entities are decoded before the escaped quotes, so {g:Say 'Don\'t stop'} gives: Don't stop.
    /// </summary>
    public static IEnumerable<(string Text, string File)> InViews(IEnumerable<(string File, string Source)> views) =>
        from view in views
        from say in SayInView().Matches(view.Source)
        select (WebUtility.HtmlDecode(say.Groups["text"].Value).Replace("\\'", "'"), view.File);

    /// <summary>
    /// The lookup finds every call named "of", so the full expression is compared as well. Texts
    /// without a letter outside their places are dropped: "{0}/{1}" leaves only "/" and needs no
    /// translation.
    /// </summary>
    public static IEnumerable<(string Text, string File)> InCode(IEnumerable<(string File, string Source)> sources)
    {
        var texts = new SpokenTexts(sources);
        return texts._calls["of"]
            .Where(call => call.Expression.ToString() == "Words.of")
            .SelectMany(call => texts.Follow(call.ArgumentList.Arguments[0].Expression))
            .Where(found => Places().Replace(found.Text, "").Any(char.IsAsciiLetter));
    }

    /// <summary>
    /// Whatever reads like a sentence and is not meant for a log, an exception or a web answer. This is the net for texts whose way
    /// can't be followed: over the wire, out of another project, or through a name that several classes use.
    /// </summary>
    public static IEnumerable<(string Text, string File)> Sentences(IEnumerable<(string File, string Source)> sources) =>
        from code in sources
        from expression in CSharpSyntaxTree.ParseText(code.Source).GetRoot()
            .DescendantNodes(node => !IsForDevelopers(node) && (node is not ExpressionSyntax sum || Constant(sum) is null))
            .OfType<ExpressionSyntax>()
        let text = Constant(expression)
        where text is not null && Sentence().IsMatch(text)
        select (text, code.File);

    /// <summary>
    /// Matches a place for a value such as {0}, braces included. Braces within braces are not
    /// matched as a whole.
    /// </summary>
    [GeneratedRegex(@"\{[^{}]*\}")]
    public static partial Regex Places();

    /// <summary>
    /// Takes the quoted and the bare form; both fill the same group, so InViews need not know which
    /// one matched.
    /// </summary>
    [GeneratedRegex(@"\{g:Say\s+(?:'(?<text>(?:\\'|[^'])*)'|(?<text>[^'}]+))\s*\}")]
    private static partial Regex SayInView();

    /// <summary>
    /// A capitalised word, perhaps a comma or colon, then a blank and a letter: "Play now" and "A
    /// game" match, "Play" and "OK then" do not.
    /// </summary>
    [GeneratedRegex("^(A|I|[A-Z][a-z']+)[,:]? [A-Za-z]")]
    private static partial Regex Sentence();

    /// <summary>
    /// Sentences does not descend into these nodes, so nothing inside them is reported. Calls are
    /// known by their bare name, whichever object they are made on.
    /// </summary>
    static bool IsForDevelopers(SyntaxNode node) =>
        node is ThrowStatementSyntax or ThrowExpressionSyntax or AttributeSyntax
        || (node is InvocationExpressionSyntax call && NameOf(call.Expression) is "Line" or "Note" or "Once" or "Log" or "Failure");

    /// <summary>
    /// A variable counts only if it is declared as a field; local ones are left to LocalSourcesOf.
    /// </summary>
    static bool IsMember(SyntaxNode node) =>
        node is MethodDeclarationSyntax or PropertyDeclarationSyntax or LocalFunctionStatementSyntax
            or VariableDeclaratorSyntax { Parent.Parent: FieldDeclarationSyntax };

    /// <summary>
    /// Expressions without a name of their own, such as this or an indexer, give "", under which no
    /// member is found.
    /// </summary>
    static string NameOf(SyntaxNode node) => node switch
    {
        MemberAccessExpressionSyntax access => NameOf(access.Name),
        MemberBindingExpressionSyntax access => NameOf(access.Name),
        SimpleNameSyntax name => name.Identifier.Text,
        MethodDeclarationSyntax method => method.Identifier.Text,
        LocalFunctionStatementSyntax method => method.Identifier.Text,
        PropertyDeclarationSyntax property => property.Identifier.Text,
        VariableDeclaratorSyntax variable => variable.Identifier.Text,
        _ => "",
    };

    /// <summary>
    /// The innermost type around the node, by its simple name, so the parts of a partial class
    /// count as one.
    /// </summary>
    static string? ClassOf(SyntaxNode node) => node.FirstAncestorOrSelf<TypeDeclarationSyntax>()?.Identifier.Text;

    /// <summary>
    /// Joins literals over any number of plus signs: "Joined " + "title" is one text. A single part
    /// that is no literal makes the whole null, and Follow then looks at both sides separately.
    /// Sentences stops at a joined text, so its pieces are not reported again.
    /// </summary>
    static string? Constant(ExpressionSyntax expression) => expression switch
    {
        LiteralExpressionSyntax { Token.Value: string text } => text,
        BinaryExpressionSyntax { OperatorToken.Text: "+" } sum when (Constant(sum.Left), Constant(sum.Right)) is ({ } a, { } b) => a + b,
        _ => null,
    };

    /// <summary>
    /// Returns inside lambdas and nested local functions belong to those and are skipped; the test
    /// for the member itself lets a local function be searched when it is the one asked about.
    /// Nodes that return nothing come out as null, which Follow drops.
    /// </summary>
    static IEnumerable<ExpressionSyntax?> ResultsOf(SyntaxNode member) => member switch
    {
        VariableDeclaratorSyntax variable => [variable.Initializer?.Value],
        PropertyDeclarationSyntax { Initializer: { } first } => [first.Value],
        _ => member.DescendantNodes(inner => inner == member || inner is not (LambdaExpressionSyntax or LocalFunctionStatementSyntax))
            .Select(inner => (inner as ReturnStatementSyntax)?.Expression ?? (inner as ArrowExpressionClauseSyntax)?.Expression),
    };

    /// <summary>
    /// A named argument wins over the position. Null means that the call leaves the parameter to
    /// its default, or that the index is -1, the receiver of an extension method.
    /// </summary>
    static ExpressionSyntax? ArgumentOf(InvocationExpressionSyntax call, string name, int index)
    {
        var arguments = call.ArgumentList.Arguments;
        return (arguments.FirstOrDefault(argument => argument.NameColon?.Name.Identifier.Text == name)
            ?? arguments.Where(argument => argument.NameColon is null).ElementAtOrDefault(index))?.Expression;
    }

    IEnumerable<(string Text, string File)> Follow(ExpressionSyntax? expression)
    {
        if (expression is null || !_followed.Add(expression))
            return [];

        // A text that is put together before it is translated can have no entry. It is named as it is written.
        if ((expression is InterpolatedStringExpressionSyntax ? expression.ToString() : Constant(expression)) is { } text)
            return [(text, expression.SyntaxTree.FilePath)];
        return [.. SourcesOf(expression).SelectMany(Follow)];
    }

    /// <summary>
    /// Conditions are not followed, since they choose a text without becoming one. An index that is
    /// a literal, as in answer["message"], reads outside data and leads nowhere, while texts[i]
    /// leads to the collection. Names are tried as locals first, because a local hides a member of
    /// the same name.
    /// </summary>
    IEnumerable<ExpressionSyntax?> SourcesOf(ExpressionSyntax expression) => expression switch
    {
        ParenthesizedExpressionSyntax inner => [inner.Expression],
        ConditionalExpressionSyntax choice => [choice.WhenTrue, choice.WhenFalse],
        SwitchExpressionSyntax choice => choice.Arms.Select(arm => arm.Expression),
        BinaryExpressionSyntax pair => [pair.Left, pair.Right],
        CollectionExpressionSyntax list => list.Elements.OfType<ExpressionElementSyntax>().Select(element => element.Expression),
        ElementAccessExpressionSyntax { ArgumentList.Arguments: [{ Expression: not LiteralExpressionSyntax }] } item => [item.Expression],
        IdentifierNameSyntax name when LocalSourcesOf(name) is { } sources => sources,
        InvocationExpressionSyntax call => MembersMeantBy(call.Expression).Where(IsNotTranslatedYet).SelectMany(ResultsOf),
        _ => MembersMeantBy(expression).SelectMany(ResultsOf),
    };

    /// <summary>
    /// What a method of Words returns is a translation already, and following it would report texts
    /// that need no entry.
    /// </summary>
    static bool IsNotTranslatedYet(SyntaxNode member) => ClassOf(member) != "Words";

    /// <summary>By name: in the own class, in the class that is named, or in the only class that has such a member.</summary>
    IEnumerable<SyntaxNode> MembersMeantBy(ExpressionSyntax use)
    {
        // For label.say the owner is "label", which is no class; if only one class has a member
        // called say, that one is taken. With several such classes the result is empty rather than
        // a guess.
        var named = _members[NameOf(use)].ToList();
        string? owner = use is MemberAccessExpressionSyntax access ? NameOf(access.Expression) : ClassOf(use);
        var owned = named.FindAll(member => ClassOf(member) == owner);
        return owned.Count == 0 && named.DistinctBy(ClassOf).Count() == 1 ? named : owned;
    }

    /// <summary>
    /// Walks outwards from the use, so the nearest declaration wins. Null means that the name is
    /// not local and must be a member; a list, even one that leads to nothing, ends the search
    /// here.
    /// </summary>
    IEnumerable<ExpressionSyntax?>? LocalSourcesOf(IdentifierNameSyntax use)
    {
        string name = use.Identifier.Text;
        foreach (var scope in use.Ancestors().TakeWhile(scope => scope is not TypeDeclarationSyntax))
        {
            var parameters = scope.ChildNodes().OfType<ParameterListSyntax>().SelectMany(list => list.Parameters).ToList();
            // A call such as label.say(text) does not list its receiver, so in say(this label,
            // english) the second parameter is argument 0.
            if (parameters.FindIndex(parameter => parameter.Identifier.Text == name) is >= 0 and var index)
                return ArgumentsOf(scope, name, parameters[0].Modifiers.Any(SyntaxKind.ThisKeyword) ? index - 1 : index);
            foreach (var node in scope.DescendantNodes())
            {
                if (node is VariableDeclaratorSyntax variable && variable.Identifier.Text == name)
                    return [variable.Initializer?.Value];
                // A variable from an is pattern stands for the tested expression. One from
                // elsewhere, such as out var, has no such ancestor and gives null.
                if (node is SingleVariableDesignationSyntax part && part.Identifier.Text == name)
                    return [part.FirstAncestorOrSelf<IsPatternExpressionSyntax>()?.Expression];
            }
        }

        return null;
    }

    /// <summary>
    /// Gathers what is passed directly and what is passed when an event is raised that the method
    /// is hooked to. With notice += tell, the argument of notice?.Invoke("Raised") counts as one of
    /// tell. Lambdas and constructors are not among the members, so their parameters yield nothing.
    /// </summary>
    IEnumerable<ExpressionSyntax?> ArgumentsOf(SyntaxNode method, string name, int index)
    {
        var events = _assignments
            .Where(hook => hook.IsKind(SyntaxKind.AddAssignmentExpression) && MembersMeantBy(hook.Right).Contains(method))
            .Select(hook => NameOf(hook.Left))
            .ToList();
        // The call hangs below the conditional access, so the event's name is read from the
        // parent.
        var raisings = _calls["Invoke"]
            .Where(call => call.Parent is ConditionalAccessExpressionSyntax raise && events.Contains(NameOf(raise.Expression)));
        return _calls[NameOf(method)].Where(call => MembersMeantBy(call.Expression).Contains(method))
            .Concat(raisings)
            .Select(call => ArgumentOf(call, name, index));
    }
}
