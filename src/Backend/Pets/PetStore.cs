using Backend.Services;
using Backend.State;
using Veltrix.Pet;

namespace Backend.Pets;

/// <summary>Stores the players' pets. The points of a pet are stored under its entity ID and deleted with it.</summary>
internal static class PetStore
{
    public static void CreateTables(StateStore state)
    {
        Points.CreateTables(state);
        state.Upgrade(
            "pets",
            $"""
            CREATE TABLE pet (
                id INTEGER PRIMARY KEY AUTOINCREMENT, user TEXT NOT NULL, entity TEXT NOT NULL, isSelected INTEGER NOT NULL, isReleased INTEGER NOT NULL,
                record TEXT NOT NULL)
            """,
            $"CREATE INDEX petOfUser ON pet (user)",
            $"CREATE TRIGGER petGone AFTER DELETE ON pet BEGIN DELETE FROM points WHERE user = OLD.entity; END",
            $"CREATE TABLE petList (user TEXT NOT NULL, name TEXT NOT NULL, record TEXT NOT NULL, PRIMARY KEY (user, name)) WITHOUT ROWID");
    }

    /// <summary>Returns all pets of a player, also the released ones, oldest first. Damaged ones are left out.</summary>
    public static List<RaisedPetData> GetPets(StateStore state, Guid user) => [.. state.Query<RaisedPetData?>(
        $"SELECT record, id, entity, isSelected, isReleased FROM pet WHERE user = {user.ToString()} ORDER BY id",
        row =>
        {
            if (XmlRecords.ReadStored<RaisedPetData>(row.GetString(0)) is not { } pet)
            {
                return null;
            }
            pet.RaisedPetID = row.GetInt32(1);
            pet.EntityID = Guid.TryParse(row.GetString(2), out Guid entity) ? entity : Guid.Empty;
            pet.UserID = user;
            pet.IsSelected = row.GetBoolean(3);
            pet.IsReleased = row.GetBoolean(4);
            return pet;
        }).OfType<RaisedPetData>()];

    /// <summary>Finds a pet of a player; null if it belongs to another player.</summary>
    public static RaisedPetData? Find(StateStore state, Guid user, int id) => GetPets(state, user).Find(pet => pet.RaisedPetID == id);

    /// <summary>Returns the entity ID of the selected pet, which gets the pet points that the player earns.</summary>
    public static Guid? FindSelected(StateStore state, Guid user)
    {
        string? text = state.QueryValue<string>(
            $"SELECT entity FROM pet WHERE user = {user.ToString()} AND isSelected AND NOT isReleased ORDER BY id DESC LIMIT 1");
        return Guid.TryParse(text, out Guid entity) ? entity : null;
    }

    /// <summary>Stores a new pet and sets its IDs.</summary>
    public static void Add(StateStore state, RaisedPetData pet)
    {
        pet.EntityID = Guid.NewGuid();
        pet.RaisedPetID = state.QueryValue<int>(
            $"""
            INSERT INTO pet (user, entity, isSelected, isReleased, record)
            VALUES ({pet.UserID.ToString()}, {pet.EntityID.ToString()}, 0, 0, {XmlRecords.WriteText(pet)}) RETURNING id
            """);
    }

    public static void Save(StateStore state, RaisedPetData pet) =>
        state.Execute($"UPDATE pet SET record = {XmlRecords.WriteText(pet)} WHERE id = {pet.RaisedPetID}");

    /// <summary>Selects a pet. Returns false if the player has no such pet.</summary>
    public static bool Select(StateStore state, Guid user, int id, bool unselectOthers)
    {
        bool isFound = state.Execute($"UPDATE pet SET isSelected = 1 WHERE id = {id} AND user = {user.ToString()} AND NOT isReleased") == 1;
        if (isFound && unselectOthers)
        {
            state.Execute($"UPDATE pet SET isSelected = 0 WHERE id <> {id} AND user = {user.ToString()}");
        }
        return isFound;
    }

    public static bool Release(StateStore state, Guid user, int id) =>
        state.Execute($"UPDATE pet SET isReleased = 1, isSelected = 0 WHERE id = {id} AND user = {user.ToString()}") == 1;

    /// <summary>Loads one of a player's lists of simple pets, which are not raised.</summary>
    public static PetData? FindList(StateStore state, Guid user, string name) =>
        state.QueryValue<string>($"SELECT record FROM petList WHERE user = {user.ToString()} AND name = {name}") is { } record
            ? XmlRecords.ReadStored<PetData>(record)
            : null;

    public static void SaveList(StateStore state, Guid user, string name, PetData pets) =>
        state.Execute($"INSERT OR REPLACE INTO petList VALUES ({user.ToString()}, {name}, {XmlRecords.WriteText(pets)})");

    public static void DeleteList(StateStore state, Guid user, string name) =>
        state.Execute($"DELETE FROM petList WHERE user = {user.ToString()} AND name = {name}");
}
