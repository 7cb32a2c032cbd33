-- Tells the loader which bundle holds which script file. Runs before any script of the game, so it may use only the script
-- API and plain Lua.

-- So that what print writes into a pipe or a file keeps its place among the lines of the log.
io.stdout:setvbuf("line")

if not PLATFORM_EDITOR then
    local EncryptMgr, GameRoot, File = EncryptMgr, GameRoot, Std.IO.File
    local Application = Engine.Application
    local manifest_name = "LuaAssetBundle/LuaAssetBundle.lua"
    local start_script = "assets/game/luabundle/lib/startup.lua.bytes"
    local cache_folder = Application.PersistentDataFolder .. "/" .. EncryptMgr.GetEncryptPath("BundleCache")

    local function parse(text)
        -- A manifest is only data, so a downloaded one gets no access to the globals, nor may it be byte code, which could do without them.
        return assert(load(text, "@" .. manifest_name, "t", {}))().bundleInfos
    end

    local function read_packaged()
        local packaged = GameRoot.GetAliasResPath("AssetBundle/" .. manifest_name)
        if EncryptMgr.IsEncryptAsset() then
            return parse(EncryptMgr.ReadEncryptFile(Application.StreamingAssetsFolder .. "/" .. packaged))
        end
        return parse(StreamingAssets.ReadAllText(packaged))
    end

    -- Returns the path of a bundle's file, and whether a corrupt download of it was deleted.
    local function locate(name, hash)
        local cached = cache_folder .. "/" .. EncryptMgr.GetEncryptPath("LuaAssetBundle/" .. name .. "-" .. hash)
        local is_cached = File.Exists(cached)
        if is_cached and VerifyLuaBundle(cached) then
            return cached, false
        end
        return Application.StreamingAssetsFolder .. "/"
            .. GameRoot.GetAliasResPath(("AssetBundle/LuaAssetBundle/%s-%s"):format(name, hash)), is_cached
    end

    -- Returns the bundle path of each script file. `require_bundle` is called for each bundle and may raise an error.
    local function resolve(infos, require_bundle)
        local paths = {}
        for name, info in pairs(infos) do
            if name:match("lua/.+") then
                local path, was_corrupt = locate(name, info.hash)
                if require_bundle then
                    require_bundle(name, path, was_corrupt)
                end
                for _, file in ipairs(info.deps) do
                    paths[file:lower()] = paths[file:lower()] or path
                end
            end
        end
        return paths
    end

    -- The downloaded manifest has no checksum, so it is checked against the package and the files that it names. Scripts of
    -- different versions are never mixed: if one bundle is lost, all come from the package.
    local function resolve_cached(text)
        local infos = parse(text)
        local has_package, packaged = pcall(read_packaged)
        packaged = has_package and packaged or {}
        local packaged_names = {}
        for name, info in pairs(packaged) do
            packaged_names[info.hash] = name
        end
        for name, info in pairs(infos) do
            local twin = packaged_names[info.hash]
            if twin and (twin ~= name or table.concat(info.deps, "\n") ~= table.concat(packaged[twin].deps, "\n")) then
                error("the entry of " .. twin .. " doesn't match its hash", 0)
            end
        end
        local paths = resolve(infos, function(name, path, was_corrupt)
            -- A bundle that is new to the package may be one that the scripts download on demand.
            if (was_corrupt or packaged[name]) and not File.Exists(path) then
                error("the bundle " .. name .. " is missing", 0)
            end
        end)
        if not (paths[start_script] and File.Exists(paths[start_script])) then
            error("it has no start script", 0)
        end
        return paths
    end

    local paths
    local list = ReadLuaList()
    while list and not paths do
        local is_usable, result = pcall(resolve_cached, list)
        if is_usable then
            paths = result
        else
            print_error("The downloaded list of scripts is damaged, the one before it is used: " .. tostring(result))
            list = pcall(DropLuaList) and ReadLuaList()
        end
    end
    -- For the scripts that update the game. The file may have been replaced since.
    ScriptList = paths and list or false
    for file, path in pairs(paths or resolve(read_packaged())) do
        AddLuaBundle(file, path)
    end
end

AddLuaBundle, VerifyLuaBundle, ReadLuaList, DropLuaList = nil
